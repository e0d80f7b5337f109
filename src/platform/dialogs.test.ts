import { Alert, type AlertButton, type AlertOptions, AppState } from 'react-native';
import { showAlert } from './dialogs';

jest.mock('./device', () => ({ device: { os: 'android' } }));

/** As Android does: one dialog, and the next takes its place. One that is asked for in the background never comes. */
let open: { title: string; buttons: AlertButton[]; options: AlertOptions } | undefined;

beforeEach(() =>
  jest.spyOn(Alert, 'alert').mockImplementation((title, _text, buttons = [], options = {}) => {
    if (AppState.currentState === 'background') return;
    const former = open;
    open = { title, buttons, options };
    former?.options.onDismiss?.();
  }),
);

function press(index: number) {
  const button = open!.buttons[index]!;
  open = undefined;
  button.onPress!();
}

test('a choice that another dialog has closed comes back, a notice does not', () => {
  const answers: string[] = [];
  const ask = (title: string) =>
    showAlert(title, '', {
      buttons: [{ text: 'No' }, { text: 'Yes', onPress: () => (answers.push(title), showAlert('Done')) }],
    });
  ask('first');
  showAlert('notice');
  ask('second');
  press(1);
  expect([open?.title, answers]).toEqual(['Done', ['second']]);
  press(0);
  expect(open?.title).toBe('first');
  press(0);
  expect([open, answers]).toEqual([undefined, ['second']]);
});

function turnTo(state: 'active' | 'background') {
  AppState.currentState = state;
  for (const [, hear] of jest.mocked(AppState.addEventListener).mock.calls) hear(state);
}

test('what was asked for while another app was in front is shown on the return, and nothing twice', () => {
  const dismissed = jest.fn();
  showAlert('open', '', { onDismiss: dismissed });
  turnTo('background');
  turnTo('active');
  expect([open?.title, dismissed.mock.calls.length]).toEqual(['open', 0]);
  press(0);
  turnTo('background');
  showAlert('first');
  showAlert('second');
  expect(open).toBeUndefined();
  turnTo('active');
  for (const title of ['second', 'first']) {
    expect(open?.title).toBe(title);
    press(0);
  }
  expect(open).toBeUndefined();
});
