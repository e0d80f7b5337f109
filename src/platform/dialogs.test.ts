import { Alert, type AlertButton, type AlertOptions } from 'react-native';
import { showAlert } from './dialogs';

jest.mock('./device', () => ({ device: { os: 'android' } }));

/** As Android does: one dialog, and the next takes its place. */
let open: { title: string; buttons: AlertButton[]; options: AlertOptions } | undefined;

beforeEach(() =>
  jest.spyOn(Alert, 'alert').mockImplementation((title, _text, buttons = [], options = {}) => {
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
