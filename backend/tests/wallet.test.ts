import assert from 'node:assert/strict';
import { test } from 'node:test';
import { testBackend, type Caller } from '../testBackend';
import { form } from './forms';

const WALLET = 'outside/kessamo/public/v1/wallet';
type Details = Record<string, string | number>;

/** Starts a payment with a phone number. */
async function charge(user: Caller, operator: string, number: string, otp = '1234') {
  const payer = { number_wallet: '0000000000', vokari_number_wallet: number, operator, otp_orange: otp };
  const sums = { user_id: '1', amount: '3022', frais_operator: '60', total: '3082', devise: 'XOF' };
  return (await user.post(`${WALLET}/RechargeWallet`, form({ ...payer, ...sums }))).body;
}

/** The state of the payment, as the operator words it. */
async function askState(user: Caller, operator: string, details: Details) {
  const { user_id, transaction_id, IdTransaction, amount, key_transaction } = details;
  const fields = {
    mtn: { transaction_id, reference: key_transaction },
    moov: { reference: key_transaction },
    orange: { transaction_id, id_transaction: IdTransaction, amount, key_transaction },
  }[operator];
  const texts = Object.entries({ user_id, ...fields }).map(([name, value]) => [name, String(value)]);
  const path = operator === 'orange' ? 'GetStatusWalletOrange' : 'GetStatusWalletMTN';
  const { status, code } = (await user.post(`${WALLET}/${path}`, form(Object.fromEntries(texts)))).body;
  return status ?? code;
}

async function recordTopUp(user: Caller, details: Details): Promise<number> {
  const body = { pricing_id: 3, transac_merchand_order_id: details.IdTransaction, transac_type: 'Reload' };
  return (await user.post('api/transactions', body)).body.data.transac_id;
}

const balance = async (user: Caller) => (await user.get('api/transactions?page=1')).body.balance;

test('a top-up is credited once, and only after its payment', async (t) => {
  const backend = await testBackend(t);
  const [chloe, dan] = [await backend.as('chloe'), await backend.as('dan')];
  const confirm = async (user: Caller, transac_id: number) =>
    (await user.post('api/confirm_mobile_money_transaction', { transac_id })).body.success;

  // With the last digit 5, the payment waits at the first check of its state.
  const { transaction_details: details } = await charge(chloe, 'orange', '0700000005');
  const id = await recordTopUp(chloe, details);
  assert.equal(await recordTopUp(chloe, details), id, 'sent again after a lost answer');
  assert.equal(await askState(chloe, 'orange', details), 'PAYMENT_PENDING');
  assert.equal(await confirm(chloe, id), false);
  assert.equal(await balance(chloe), 1999);
  assert.equal(await askState(chloe, 'orange', details), 'PAYMENT_SUCCESS');
  assert.equal(await confirm(dan, id), false);
  assert.deepEqual([await confirm(chloe, id), await confirm(chloe, id)], [true, true]);
  assert.equal(await balance(chloe), 3999);

  const card = form({ operator: 'visa', total: '3082', number_wallet: '0000000000000000' });
  const { api_url, transaction_details } = (await chloe.post(`${WALLET}/RechargeWallet`, card)).body;
  await recordTopUp(chloe, transaction_details);
  const page = `${api_url}?application=Vokari&lang=french&id_transaction=${transaction_details.IdTransaction}`;
  assert.match(await (await fetch(page)).text(), /Paiement accepté/);
  await fetch(page);
  assert.equal(await balance(chloe), 5999);
});

test('the last digit of the phone number decides the outcome of a payment', async (t) => {
  const backend = await testBackend(t);
  const awa = await backend.as('awa');
  const cases: [operator: string, digit: string, start: string, ...states: (string | number)[]][] = [
    ['mtn', '9', 'RELOAD_FAILED 406'],
    ['moov', '9', 'INSUFFICIENT_BALANCE'],
    ['orange', '9', 'INSUFFICIENT_BALANCE'],
    ['mtn', '8', 'RELOAD_FAILED 500'],
    ['mtn', '7', 'RELOAD_PENDING', 'FAILED'],
    ['moov', '7', 'RELOAD_PENDING', 500],
    ['orange', '6', 'RELOAD_PENDING', 'PAYMENT_PENDING', 'PAYMENT_PENDING'],
    ['moov', '5', 'RELOAD_PENDING', -200, 0],
    ['mtn', '1', 'RELOAD_PENDING', 'SUCCESSFUL'],
  ];
  for (const [operator, digit, start, ...states] of cases) {
    const answer = await charge(awa, operator, `010000000${digit}`);
    assert.equal([answer.status, answer.code].filter(Boolean).join(' '), start, `${operator} ${digit}`);
    for (const state of states) assert.equal(await askState(awa, operator, answer.transaction_details), state);
  }
  assert.equal((await charge(awa, 'orange', '0100000001', '0000')).status, 'OTP_INCORRECT');
});

test('a gift transfers its price, and is refused without enough coins', async (t) => {
  const backend = await testBackend(t);
  const [chloe, dan] = [await backend.as('chloe'), await backend.as('dan')];
  const give = (tag: string) => {
    const gift = backend.state().giftTypes.find((giftType) => giftType.type_recom_tag === tag);
    return chloe.post('api/recompenses', { recom_user_id: dan.id, recom_type_id: gift?.type_recom_id, recom_text: '' });
  };
  const before = await balance(dan);
  assert.equal((await give('ROYALTY')).status, 400);
  assert.deepEqual([await balance(chloe), await balance(dan)], [1999, before]);
  assert.equal((await give('TROPHY')).body.user_token, 'ExponentPushToken[dan]');
  assert.deepEqual([await balance(chloe), await balance(dan)], [1899, before + 100]);
  for (const user of [chloe, dan]) {
    const [row] = (await user.get('api/transactions')).body.data.data;
    const moved = user === chloe ? [-100, 1899] : [100, null];
    assert.deepEqual([row.transac_user_id, row.transac_receiver_id], [chloe.id, dan.id]);
    assert.deepEqual([row.transac_coins, row.transac_new_balance], moved);
  }
});
