import { createContext, type ReactNode, use, useEffect, useRef, useState } from 'react';

// No screen uses this file: see the README of this folder.

type ModalValue = {
  /** True while the app shows a modal. Screens close their own sheets when this changes. */
  modalVisible: boolean;
  showModal: () => void;
  hideModal: () => void;
  toggleModal: () => void;
};

const nothing = () => {};
const ModalContext = createContext<ModalValue>({
  modalVisible: false,
  showModal: nothing,
  hideModal: nothing,
  toggleModal: nothing,
});

/** `showModal` sets the flag to false first. This is the time until it is true again. */
const SHOW_DELAY_MS = 200;

export function ModalProvider({ children }: { children: ReactNode }) {
  const [modalVisible, setVisible] = useState(false);
  const showTimer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(showTimer.current), []);

  const change = (isVisible: boolean) => {
    clearTimeout(showTimer.current);
    setVisible(isVisible);
  };
  const showModal = () => {
    change(false); // so that the flag changes each time, even if a modal was visible before
    showTimer.current = setTimeout(() => setVisible(true), SHOW_DELAY_MS);
  };
  return (
    <ModalContext
      value={{ modalVisible, showModal, hideModal: () => change(false), toggleModal: () => change(!modalVisible) }}
    >
      {children}
    </ModalContext>
  );
}

export const useModalContext = () => use(ModalContext);
