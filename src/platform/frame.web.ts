import { createDomElement } from './web/createDomElement';

/** All sizes depend on the window's width. So a wide window shows the app in an iframe of a phone's size. */
const holdsFrame = window.self === window.top && window.innerWidth > 600;

const frameStyle = 'width: 390px; height: min(844px, 100dvh); border: 0; box-shadow: 0 4px 40px rgb(0 0 0 / 0.25)';
const pageStyle =
  'margin: 0; height: 100dvh; display: grid; place-items: center; color-scheme: light dark; background: light-dark(#e6e8ec, #101114)';

/** Opens the page's address in the iframe, and keeps both addresses in sync while the user navigates. */
export function showInFrame(): boolean {
  if (!holdsFrame) return false;
  const frame = createDomElement('iframe', {
    src: window.location.href,
    title: document.title,
    allow: 'camera; microphone; clipboard-read; clipboard-write',
  });
  frame.style.cssText = frameStyle;
  frame.onload = () => {
    const inner = frame.contentWindow;
    if (!inner) return;
    const follow = () => window.history.replaceState(null, '', inner.location.href);
    follow();
    inner.navigation.addEventListener('currententrychange', follow);
  };
  document.body.style.cssText = pageStyle;
  document.body.replaceChildren(frame);
  return true;
}
