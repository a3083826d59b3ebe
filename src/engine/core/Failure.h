// The border at which the exceptions of a callback end: the log names it, and the frame goes on.
//
// What lacks an object would say so again every frame, so that is told once for each callback of an object.
#pragma once

#include <exception>
#include <string>

class Referable;

// `whose` is the object or component that was called, where one was.
void ReportFailure(const std::string& place, const Referable* whose = nullptr,
                   std::exception_ptr exception = std::current_exception());
