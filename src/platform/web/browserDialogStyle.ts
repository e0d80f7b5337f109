/** The styles of the dialogs and notices in `browserDialogs.ts`. */
export const browserDialogStyle = `
.browser-dialog, .browser-notices {
  color-scheme: light dark;
  --ground: light-dark(#ffffff, #323436);
  --text: light-dark(#000000, #ffffff);
  --soft: light-dark(#696969, #c0c0c0);
  --line: light-dark(#dedede, #616161);
  --main: light-dark(#1880a1, #5fbcda);
  --danger: light-dark(#c3271b, #ff8a7d);
  font: 400 15px/1.45 Inter400, system-ui, sans-serif;
  color: var(--text);
  font-synthesis: none;
  box-sizing: border-box;
}
[data-theme='light'] :is(.browser-dialog, .browser-notices) { color-scheme: light; }
[data-theme='dark'] :is(.browser-dialog, .browser-notices) { color-scheme: dark; }
.browser-dialog {
  width: min(320px, calc(100vw - 40px));
  max-height: calc(100dvh - 40px);
  margin: auto;
  padding: 0;
  border: 0;
  border-radius: 14px;
  background: var(--ground);
  box-shadow: 0 12px 40px rgb(0 0 0 / 0.3);
  overflow: auto;
  animation: browser-in 0.16s ease-out;
}
.browser-dialog::backdrop { background: rgb(0 0 0 / 0.45); }
.browser-dialog form { display: flex; flex-direction: column; gap: 10px; padding: 22px 22px 14px; }
.browser-dialog h2 { margin: 0; font: 700 16px/1.4 Inter700, system-ui, sans-serif; overflow-wrap: anywhere; }
.browser-dialog p { margin: 0; color: var(--soft); white-space: pre-line; overflow-wrap: anywhere; }
.browser-dialog label { display: flex; flex-direction: column; gap: 4px; color: var(--soft); }
.browser-dialog input, .browser-dialog textarea, .browser-dialog select {
  box-sizing: border-box; width: 100%; padding: 10px 12px;
  font: inherit; font-size: 16px; color: var(--text); background: transparent;
  border: 1px solid var(--line); border-radius: 10px;
}
.browser-dialog img, .browser-dialog video { display: block; max-width: 100%; max-height: 45vh; margin: 0 auto; border-radius: 10px; }
.browser-buttons { display: flex; flex-wrap: wrap; justify-content: flex-end; gap: 4px; margin: 8px -10px 0; }
.browser-column { flex-direction: column; align-items: stretch; }
.browser-buttons button {
  min-height: 44px; padding: 8px 14px; border: 0; border-radius: 10px;
  font: 700 13px/1.3 Inter700, system-ui, sans-serif; color: var(--soft); background: transparent; cursor: pointer;
}
.browser-column button { text-align: start; }
.browser-buttons .browser-main { color: var(--main); }
.browser-buttons .browser-danger { color: var(--danger); }
.browser-buttons button:hover { background: light-dark(rgb(0 0 0 / 0.06), rgb(255 255 255 / 0.09)); }
.browser-dialog :focus-visible, .browser-notice:focus-visible { outline: 2px solid var(--main); outline-offset: 1px; }
.browser-notices {
  position: fixed; inset: auto 0 calc(84px + env(safe-area-inset-bottom)); width: auto; height: auto;
  margin: 0; padding: 0 16px; border: 0; background: transparent; overflow: visible; pointer-events: none;
}
.browser-notices:popover-open { display: flex; flex-direction: column; align-items: center; gap: 8px; }
#browser-notices-top { inset: calc(12px + env(safe-area-inset-top)) 0 auto; }
.browser-notice {
  display: flex; flex-direction: column; gap: 2px; box-sizing: border-box; max-width: 100%; padding: 10px 16px;
  border: 1px solid var(--line); border-radius: 16px; background: var(--ground); color: inherit; font: inherit;
  text-align: start; overflow-wrap: anywhere; box-shadow: 0 6px 24px rgb(0 0 0 / 0.22); pointer-events: auto;
  animation: browser-in 0.16s ease-out;
}
.browser-notice strong { font: 700 15px/1.4 Inter700, system-ui, sans-serif; }
button.browser-notice { width: 100%; max-width: 420px; cursor: pointer; }
@keyframes browser-in { from { opacity: 0; transform: translateY(6px); } }
@media (prefers-reduced-motion: reduce) { .browser-dialog, .browser-notice { animation: none; } }
`;
