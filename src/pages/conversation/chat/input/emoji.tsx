import { asset } from "@/assets";

/** One of the chat's own emoji. In a message stands its name: "[微笑]". */
export interface ChatEmojiModel {
  name: string;
  imagePath: string;
}

const NAMES = [
  ..."大哭 亲爱心 晕 无语 皱眉 亲爱心双眼 笑哭 喝彩 吐舌头 开开心心 汗颜 微笑 桃心 单眼笑 生气 龇牙咧嘴 点赞".split(
    " ",
  ),
  ..."亲亲 亲亲 双笑 哭包 惊讶 汗 啧啧啧 吐舌头 微笑心 睡觉 眼泪汪汪 开心手 滑稽 眼睛男 平板 囧眉".split(" "),
];

/** All of them, in the order in which they are offered. */
export const chatEmojis: readonly ChatEmojiModel[] = NAMES.map((name, index) => ({
  name: `[${name}]`,
  imagePath: `assets/chat/faces/ee_${index + 1}.png`,
}));

/**
 * Where a text is typed, each emoji is one character, which a font of the chat's own shows: the caret, the keyboard and the
 * clipboard of the phone then treat it as any other.
 */
const FIRST_FACE = 0xe100;
const FACES = /[\uE100-\uE120]/g;

const CODES = /(\[[^\]]*\])/g;
/** By their names; of two with the same name the later one is shown. */
const byName = new Map(chatEmojis.map((emoji) => [emoji.name, emoji]));

/** A text as its field shows it, and back. */
export const toFaces = (text: string) =>
  text.replace(CODES, (name) => {
    const emoji = byName.get(name);
    return emoji ? String.fromCharCode(FIRST_FACE + chatEmojis.indexOf(emoji)) : name;
  });
export const toCodes = (text: string) =>
  text.replace(FACES, (face) => chatEmojis[face.charCodeAt(0) - FIRST_FACE]?.name ?? "");

/** A text cut into what is typed and what is an emoji. */
export const emojiPieces = (text: string): (string | ChatEmojiModel)[] =>
  text
    .split(CODES)
    .filter((piece) => piece !== "")
    .map((piece) => byName.get(piece) ?? piece);

/** A text with its emoji as pictures, which are copied by their names. */
export const EmojiText = ({ text }: { text: string }) =>
  emojiPieces(text).map((piece, index) =>
    typeof piece === "string" ? (
      piece
    ) : (
      <img
        key={index}
        src={asset(piece.imagePath)}
        alt={piece.name}
        draggable={false}
        className="mx-2 -mt-1 inline-block size-20 align-middle"
      />
    ),
  );
