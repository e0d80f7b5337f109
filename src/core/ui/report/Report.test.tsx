import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { type ComponentProps, useState } from 'react';
import { showAlert } from '@/platform/dialogs';
import type { User } from '../../records/profile';
import { session } from '../../session/session';
import { Button } from '../Button';
import { showBanner } from '../showBanner';
import { Report } from './Report';

jest.mock('@/platform/dialogs');
jest.mock('../showBanner');

let sent: { path: string; body: unknown; answer: (status: number, body: string) => void }[];

const press = (name: string, role = 'button') => fireEvent.press(screen.getByRole(role, { name }));
const tick = (name: string) => press(name, 'checkbox');
const answer = (status: number, body: string) => act(async () => sent.at(-1)!.answer(status, body));
const field = () => screen.getByLabelText('Précisions');

function Screen({ subject }: { subject: object }) {
  const [reportModal, setReportModal] = useState(false);
  const props = { ...subject, reportModal, setReportModal } as ComponentProps<typeof Report>;
  return (
    <>
      <Button text="open" onPress={() => setReportModal(true)} />
      <Report {...props} />
    </>
  );
}

async function open(subject: object = { type: 'opinion', post_id: 12 }) {
  await render(<Screen subject={subject} />);
  await press('open');
}

beforeEach(() => {
  jest.clearAllMocks();
  sent = [];
  globalThis.fetch = ((address: string, { body }: { body: string }) =>
    new Promise((resolve) => {
      const answer = (status: number, text: string) => resolve({ status, text: async () => text } as Response);
      sent.push({ path: new URL(address).pathname, body: JSON.parse(body), answer });
    })) as typeof fetch;
  session.dispatch({ type: 'RESTORE_TOKEN', payload: 'token' });
  session.dispatch({ type: 'UPDATE_PROFILE', payload: { user_id: 7, user_username: 'awa' } as User });
});

const ben = { type: 'conversation', user_id: 3, user_surname: 'Ben', user_name: 'Whitaker' };

it.each([
  // The app's text has this typo.
  [{ type: 'opinion', post_id: 12 }, "Signaler l'opinon", '/api/report', { user_id: 7, post_id: 12 }],
  [{ type: 'comment', post_id: 40 }, 'Signaler le commentaire', '/api/report', { user_id: 7, post_id: 40 }],
  [ben, 'Signaler Ben Whitaker', '/api/report-message', { user_id: 3, post_id: 0 }],
  [{ ...ben, user_surname: null }, 'Signaler la conversation', '/api/report-message', { user_id: 3, post_id: 0 }],
])('reports %j once, with the reasons in the order of selection', async (subject, title, path, ids) => {
  await open(subject);
  for (const reason of ['Maltraitance', 'Autres', 'Maltraitance', 'harcèlement ou intimidation']) await tick(reason);
  await press('Signaler');
  await press('Signaler');
  const body = { type: subject.type, ...ids, com_id: 0, reasons: 'Autres,harcèlement ou intimidation', info: '' };
  expect(sent).toEqual([expect.objectContaining({ path, body })]);
  expect(screen.getByText(title)).toBeTruthy();

  await answer(200, '{"success":true}');
  expect(screen.queryByText(title)).toBeNull();
  expect(showBanner).toHaveBeenCalledTimes(1);
});

it.each([
  [200, '{"success":false}'],
  [500, '{}'],
  [502, '<html>'],
])('shows an error for the answer %s %s, and can send the same report again', async (status, body) => {
  await open();
  await tick('Autres');
  await fireEvent.changeText(field(), 'Ma photo');
  await press('Signaler');
  await answer(status, body);
  expect(showAlert).toHaveBeenCalledTimes(1);
  expect(showBanner).not.toHaveBeenCalled();

  await press('Signaler');
  expect(sent[1]?.body).toMatchObject({ reasons: 'Autres', info: 'Ma photo' });
  await answer(200, '{"success":true}');
  expect(showBanner).toHaveBeenCalledTimes(1);
});

it('opens with an empty form, and a late answer does not close the next report', async () => {
  await open();
  await fireEvent.changeText(field(), 'Ma photo');
  await press('Signaler');
  await press('Fermer');
  await press('open');
  await answer(200, '{"success":true}');
  expect(showBanner).toHaveBeenCalledTimes(1);
  expect(field().props.value).toBe('');
});
