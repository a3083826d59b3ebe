// How players' games and the room server talk: plain values, little-endian, each with its limit. The server
// is built from this and nothing else of the game.
//
// A message lists its values once, for writing and for reading. Nothing that comes from outside is trusted: a
// reader that has met something impossible reads nothing more.
#pragma once

#include <array>
#include <cstdint>
#include <cstring>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace RoomWire {

inline constexpr uint32_t Version = 2;  // sent on connecting; others are turned away, with the server's own
inline constexpr uint32_t IsFull = ~0u; // sent to whom the server has no place for
inline constexpr uint16_t Port = 27950;

// Milliseconds without an answer until a good line is given up, and a bad one. A phone may need some seconds
// to change from one network to another.
inline constexpr uint32_t Patience = 15'000, LongestPatience = 20'000;

inline constexpr size_t LongestPlayerName = 24, LongestRoomName = 32; // characters
inline constexpr size_t LongestText = 200;                            // bytes
inline constexpr uint8_t MostPlayers = 16;
inline constexpr size_t MostRoomsListed = 100;
inline constexpr float FarthestFromOrigin = 20000; // metres

enum class Channel : uint8_t { Reliable, Poses };

using Bytes = std::vector<uint8_t>;

struct Writer {
    Bytes bytes;

    template <class T>
    void Value(const T& value)
    {
        static_assert(std::is_arithmetic_v<T> || std::is_enum_v<T>);
        const size_t place = bytes.size();
        bytes.resize(place + sizeof value);
        std::memcpy(&bytes[place], &value, sizeof value);
    }
    void Text(const std::string& text, size_t longest = LongestText);
    template <class T, class Each>
    void List(const std::vector<T>& list, size_t most, Each each)
    {
        const auto count = uint8_t(std::min(list.size(), most));
        Value(count);
        for (uint8_t i = 0; i < count; ++i)
            each(*this, list[i]);
    }
};

struct Reader {
    explicit Reader(std::span<const uint8_t> message) : rest(message) {}

    template <class T>
    void Value(T& value)
    {
        static_assert(std::is_arithmetic_v<T> || std::is_enum_v<T>);
        if (!Has(sizeof value))
            return;
        if constexpr (std::is_same_v<T, bool>)
            value = rest.front() != 0;
        else
            std::memcpy(&value, rest.data(), sizeof value);
        rest = rest.subspan(sizeof value);
        if constexpr (std::is_floating_point_v<T>)
            isSound = isSound && value - value == 0; // no infinities, and nothing that isn't a number
    }
    void Text(std::string& text, size_t longest = LongestText);
    template <class T, class Each>
    void List(std::vector<T>& list, size_t most, Each each)
    {
        uint8_t count = 0;
        Value(count);
        isSound = isSound && count <= most;
        for (uint8_t i = 0; i < count && isSound; ++i)
            each(*this, list.emplace_back());
    }

    bool IsSound() const { return isSound; }
    bool IsWhole() const { return isSound && rest.empty(); } // and nothing is left

    bool Has(size_t count);

    std::span<const uint8_t> rest;
    bool isSound = true;
};

// What people type: trimmed, no longer than so many characters, without control and direction characters.
std::string CleanName(std::string_view typed, size_t longest);

// --- what both sides speak of ------------------------------------------------------------------------------

struct Properties {
    std::string gameMap;
    int32_t gameMapImage = 0;
    std::string roomState; // "InLobby" or "InGame"
    bool operator==(const Properties&) const = default;
};

struct Player {
    uint16_t id = 0;
    std::string name;
};

struct Pose {
    std::array<float, 3> position{}, velocity{};
    std::array<float, 4> rotation{0, 0, 0, 1}; // x, y, z, w
    // Of cars
    float steering = 0, throttle = 0;
    bool isEngineOn = false, areLightsOn = false, isDriverIn = false;
    uint16_t sentAt = 0; // milliseconds of its owner's clock, round and round
};

// Numbers that a picture can be made of: on the map, turned by a whole turn at most, no faster than what
// falls.
bool IsPossible(const Pose& pose);

enum class ObjectKind : uint8_t { Avatar, Car };
struct Object {
    uint32_t id = 0;
    uint16_t owner = 0;
    ObjectKind kind = ObjectKind::Avatar;
    uint8_t number = 0; // "character0", "car12"
    Pose pose;
};
bool IsPossible(const Object& object);

enum class Procedure : uint8_t { SetupPlayerName, ListLobbyPlayers };
struct Call {
    uint32_t object = 0; // 0: the lobby's own
    Procedure procedure = Procedure::ListLobbyPlayers;
    std::string text;
};

struct RoomLine { // of the list
    std::string name;
    uint8_t players = 0, limit = 0;
    Properties properties;
};

enum class Failure : uint8_t {
    None,
    NoSuchRoom,
    RoomIsFull,
    RoomIsClosed,
    NameIsTaken,
    NoRoomLeft, // on the server
    NotAllowed,
    NobodyThere, // no room to join by chance
    Unreachable  // told by the client itself
};

// --- messages ----------------------------------------------------------------------------------------------

enum class ToServer : uint8_t {
    Hello,
    JoinLobby,
    CreateRoom,
    JoinRoom,
    JoinRandomRoom,
    JoinOrCreateRoom,
    LeaveRoom,
    SetProperties,
    LoadScene,
    MakeObject,
    DropObject,
    Call,
    Pose,
    Count
};
enum class ToClient : uint8_t {
    Welcome,
    Failed,
    JoinedLobby,
    RoomList,
    JoinedRoom,
    LeftRoom,
    PlayerCame,
    PlayerWent,
    MasterIs,
    PropertiesAre,
    SceneIs,
    ObjectMade,
    ObjectGone,
    Called,
    Poses,
    Farewell,
    Count
};

struct Hello {
    std::string name, region;
};
struct CreateRoom {
    std::string name; // empty: the server makes one
    uint8_t limit = 0;
    Properties properties;
};
struct PoseOf {
    uint32_t object = 0;
    uint16_t sequence = 0; // what comes late is dropped
    Pose pose;
};

struct JoinedRoom {
    std::string name;
    uint8_t limit = 0;
    uint16_t master = 0;
    Properties properties;
    std::vector<Player> players; // by the time of joining
    std::string scene;           // empty: none yet
    std::vector<Object> objects;
    std::vector<Call> kept;
    bool isCreated = false; // by this player, just now
};
struct Failed {
    ToServer what = ToServer::Hello;
    Failure failure = Failure::None;
};

template <class Stream, class T>
void Exchange(Stream& stream, T& value) requires std::is_arithmetic_v<T> || std::is_enum_v<T>
{
    stream.Value(value);
}
template <class Stream>
void Exchange(Stream& stream, std::string& text)
{
    stream.Text(text);
}
template <class Stream, class T, size_t count>
void Exchange(Stream& stream, std::array<T, count>& values)
{
    for (T& value : values)
        stream.Value(value);
}
template <class Stream, class... Values>
void ExchangeAll(Stream& stream, Values&... values)
{
    (Exchange(stream, values), ...);
}

template <class Stream>
void Exchange(Stream& stream, Properties& its)
{
    ExchangeAll(stream, its.gameMap, its.gameMapImage, its.roomState);
}
template <class Stream>
void Exchange(Stream& stream, Player& its)
{
    ExchangeAll(stream, its.id, its.name);
}
template <class Stream>
void Exchange(Stream& stream, Pose& its)
{
    ExchangeAll(stream, its.position, its.velocity, its.rotation, its.steering, its.throttle, its.isEngineOn,
                its.areLightsOn, its.isDriverIn, its.sentAt);
}
template <class Stream>
void Exchange(Stream& stream, Object& its)
{
    ExchangeAll(stream, its.id, its.owner, its.kind, its.number, its.pose);
}
template <class Stream>
void Exchange(Stream& stream, Call& its)
{
    ExchangeAll(stream, its.object, its.procedure, its.text);
}
template <class Stream>
void Exchange(Stream& stream, RoomLine& its)
{
    ExchangeAll(stream, its.name, its.players, its.limit, its.properties);
}
template <class Stream>
void Exchange(Stream& stream, Hello& its)
{
    ExchangeAll(stream, its.name, its.region);
}
template <class Stream>
void Exchange(Stream& stream, CreateRoom& its)
{
    ExchangeAll(stream, its.name, its.limit, its.properties);
}
template <class Stream>
void Exchange(Stream& stream, PoseOf& its)
{
    ExchangeAll(stream, its.object, its.sequence, its.pose);
}
template <class Stream>
void Exchange(Stream& stream, Failed& its)
{
    ExchangeAll(stream, its.what, its.failure);
}
template <class Stream, class T>
void ExchangeList(Stream& stream, std::vector<T>& list, size_t most)
{
    stream.List(list, most, [](Stream& inner, auto& each) { Exchange(inner, const_cast<T&>(each)); });
}
template <class Stream>
void Exchange(Stream& stream, JoinedRoom& its)
{
    ExchangeAll(stream, its.name, its.limit, its.master, its.properties, its.scene, its.isCreated);
    ExchangeList(stream, its.players, MostPlayers);
    ExchangeList(stream, its.objects, 2 * MostPlayers);
    ExchangeList(stream, its.kept, 2 * MostPlayers);
}

// A whole message; its value is only written, whatever its type says.
template <class Kind>
Bytes Make(Kind kind)
{
    Writer writer;
    writer.Value(kind);
    return std::move(writer.bytes);
}
template <class Kind, class T>
Bytes Make(Kind kind, const T& value)
{
    Writer writer;
    writer.Value(kind);
    Exchange(writer, const_cast<T&>(value));
    return std::move(writer.bytes);
}
template <class Kind, class T>
Bytes MakeList(Kind kind, const std::vector<T>& list, size_t most)
{
    Writer writer;
    writer.Value(kind);
    ExchangeList(writer, const_cast<std::vector<T>&>(list), most);
    return std::move(writer.bytes);
}

// False: it is no such message, or not just one.
template <class T>
bool Read(Reader& reader, T& value)
{
    Exchange(reader, value);
    return reader.IsWhole();
}

}
