import type { ComponentType } from "react";
import { Bubble, type CellProps, Said } from "./cell";

const TextCell = ({ message }: CellProps) => (
  <Said message={message}>
    <Bubble message={message}>{message.text}</Bubble>
  </Said>
);

/** How each kind of message is drawn; any other shows nothing. */
const kinds: Record<string, ComponentType<CellProps>> = {
  txt: TextCell,
};

export const CellFor = ({ message }: CellProps) => {
  const Cell = kinds[message.msgType ?? ""];
  return Cell ? <Cell message={message} /> : null;
};
