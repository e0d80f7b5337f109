import { createContext, type ReactNode, use, useEffect, useRef, useState } from 'react';

type ModalValue = {
  /** Some modal of the app is in view: screens close their own sheets when it changes. */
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

const SHOWING_MS = 200;

export function ModalProvider({ children }: { children: ReactNode }) {
  const [modalVisible, setVisible] = useState(false);
  const showing = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(showing.current), []);

  const change = (isVisible: boolean) => {
    clearTimeout(showing.current);
    setVisible(isVisible);
  };
  const showModal = () => {
    change(false); // whoever watches the flag sees a change each time
    showing.current = setTimeout(() => setVisible(true), SHOWING_MS);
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
