import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { call } from '@/core/api/call';
import { getUserBalance, loadTransactions } from '@/core/coins/balance';
import type { GiftType } from '@/core/records/wallet';
import { storage } from '@/core/storage/storage';
import { showAlert } from '@/platform/dialogs';
import { dev, withLocalBackEnd } from '../../../tests/localBackEnd';
import { ActionSheetTchatGifts } from './ActionSheetTchatGifts';

jest.mock('@/platform/dialogs');
jest.mock('@/core/ui/Sheet', () => ({ Sheet: ({ children }: { children: ReactNode }) => children }));
jest.mock('@/core/ui/SheetList', () => ({
  SheetList: jest.requireActual<typeof import('react-native')>('react-native').FlatList,
}));

withLocalBackEnd();

const ben = { user_id: 2, user_surname: 'Ben' };
const sendButton = () => screen.getByRole('button', { name: 'Envoyer' });

test('after a gift, the sheet closes and a message shows the receiver and the new balance', async () => {
  const newBalance = (await getUserBalance()) - 1;
  const onClose = jest.fn(() => expect(showAlert).not.toHaveBeenCalled());
  await render(<ActionSheetTchatGifts open onClose={onClose} receiver={ben} />);
  await fireEvent.press(await screen.findByRole('radio', { name: 'Rose, 1 coin' }));
  await waitFor(() => expect(sendButton()).toBeEnabled());
  await act(() => fireEvent.press(sendButton()));

  const message = `Vous avez offert un gift Rose à  Ben . Votre nouveau solde est de ${newBalance} coin(s).`;
  await waitFor(() => expect(showAlert).toHaveBeenCalledWith('Félicitations', message));
  expect(onClose).toHaveBeenCalledTimes(1);
  expect((await loadTransactions())[0]).toMatchObject({ transac_receiver_id: ben.user_id });
});

test('coins that have arrived since the last load can be spent, but not before the balance is loaded', async () => {
  storage.userBalance.set(0);
  await dev('rule', { method: 'GET', path: 'api/transactions', status: 500, delay: 300 });
  storage.giftsPrice.set(await call<GiftType[]>('api/types_recompenses', { withoutSuccessFlag: true }));
  await render(<ActionSheetTchatGifts open onClose={() => {}} receiver={ben} />);
  await fireEvent.press(screen.getByRole('radio', { name: 'Rose, 1 coin' }));
  expect(sendButton()).toBeDisabled();

  await fireEvent.press(await screen.findByRole('button', { name: 'Réessayer' }));
  await waitFor(() => expect(sendButton()).toBeEnabled());
});
