type Props = {
  open: boolean;
  onClose: () => void;
  /** The ids of messages that the back end has, in the order in which they were chosen. */
  forwardMessages: number[];
  /** Everybody chosen has got them. */
  onForwarded: () => void;
};

export function ActionSheetForward(_: Props) {
  return null;
}
