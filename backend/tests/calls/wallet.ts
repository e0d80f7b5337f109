import type { ExchangeRate, GiftType, Transaction, TransactionMethod } from '@/core/records/wallet';
import { transactionNumberOf } from '../../routes/kessamo';
import type { State } from '../../state';
import { form } from '../forms';
import { opinion } from '../opinionShapes';
import { userRow } from '../peopleShapes';
import type { Case } from '../calls.test';
import { oneOf, orNull, page, record, some } from '../shape';

export const giftType = record<GiftType>({
  type_recom_id: 'int',
  type_recom_name: 'text',
  type_recom_tag: 'text',
  type_recom_value: 'int',
  type_recom_logo_url: 'address',
});

const transaction = record<Transaction>({
  transac_id: 'int',
  transac_type: oneOf('Reload', 'Gift', 'Sponsoring'),
  transac_coins: 'int',
  transac_amount: 'text?',
  transac_date: 'date',
  transac_user_id: 'int',
  user: userRow,
  transac_receiver_id: 'int?',
  receiver: orNull(userRow),
  transac_method_id: 'int?',
  method: orNull(
    record<TransactionMethod>({
      method_id: 'int',
      method_tag: 'text',
      method_name: 'text',
      method_logo_url: 'address',
      method_fees: 'text',
    }),
  ),
  transac_merchand_order_id: 'text?',
  transac_external_id: 'text?',
  transac_key: 'text?',
  transac_method_number: 'text?',
  transac_method_fees: 'text?',
  transac_kessamo_fees: 'text?',
  transac_pricing_id: 'int?',
  pricing: 'any',
  transac_last_balance: 'int?',
  transac_new_balance: 'int?',
  transac_model_id: 'int?',
  transac_model_type: 'text?',
  transac_status: 'text?',
});

const details = {
  fields: {
    IdTransaction: 'int',
    externalId: 'text',
    key_transaction: 'text',
    user_id: 'int',
    transaction_id: 'int',
    amount: 'number',
    total: 'number',
    number_receiver: 'text',
    operator_wallet: 'text',
  },
} as const;

export default (state: State): Case[] => {
  const ben = state.users.find((user) => user.user_username === 'ben')?.user_id;
  const [gift] = state.giftTypes;
  const payment = () => state.payments.all().at(-1);
  const payer = {
    user_id: '1',
    amount: '3022',
    frais_operator: '60',
    total: '3082',
    vokari_number_wallet: '0700000001',
  };
  const wallet = 'outside/kessamo/public/v1/wallet';
  return [
    { call: 'GET api/transactions?page=1', successWith: { balance: 'int', data: page(transaction) } },
    { call: 'GET api/transactions', successWith: { balance: 'int', data: page(transaction) } },
    { call: `GET api/transactions/${state.transactions.all()[0]?.transac_id}`, successWith: { data: transaction } },
    {
      call: 'GET api/exchange_rates',
      wholeAnswer: some(
        record<ExchangeRate>({
          exchange_rate_id: 'int',
          exchange_rate_currency: 'text',
          exchange_currency_value: 'number',
          exchange_default_currency: 'true/false',
        }),
      ),
    },
    { call: 'GET api/types_recompenses', wholeAnswer: some(giftType) },
    {
      call: 'POST api/recompenses',
      body: { recom_user_id: ben, recom_type_id: gift?.type_recom_id, recom_text: 'Bravo' },
      successWith: { user_token: 'text' },
    },
    {
      call: 'POST api/recompenses',
      body: () => ({
        recom_sond_id: state.opinions.find((row) => row.sond_user === ben && row.sond_diffusion === 0)?.sond_id,
        recom_type_id: gift?.type_recom_id,
        recom_text: 'Bravo',
      }),
      successWith: { datas: opinion },
    },
    {
      call: `POST ${wallet}/RechargeWallet`,
      body: form({ ...payer, number_wallet: '0000000000000000', operator: 'visa', devise: 'XOF', otp_orange: 'null' }),
      wholeAnswer: { fields: { code: 'int', api_url: 'address', transaction_details: details } },
    },
    {
      call: `POST ${wallet}/RechargeWallet`,
      body: form({ ...payer, number_wallet: '0000000000', operator: 'orange', devise: 'XOF', otp_orange: '1234' }),
      wholeAnswer: { fields: { status: oneOf('RELOAD_PENDING'), transaction_details: details } },
    },
    {
      call: `POST ${wallet}/GetStatusWalletOrange`,
      body: () =>
        form({
          user_id: '1',
          transaction_id: String(transactionNumberOf(payment()?.payment_id ?? 0)),
          id_transaction: String(payment()?.payment_id),
          amount: '3022',
          key_transaction: payment()?.key ?? '',
        }),
      wholeAnswer: { fields: { status: oneOf('PAYMENT_SUCCESS') } },
    },
    {
      call: `POST ${wallet}/GetStatusWalletMTN`,
      body: form({ user_id: '1', reference: 'unknown' }),
      wholeAnswer: { fields: { status: oneOf('FAILED') } },
    },
    {
      call: 'POST api/transactions',
      body: () => ({
        pricing_id: 3,
        transac_method_id: 4,
        transac_merchand_order_id: payment()?.payment_id,
        transac_method_fees: 60,
        transac_kessamo_fees: 60,
        transac_type: 'Reload',
      }),
      successWith: { data: { fields: { transac_id: 'int' } } },
    },
    {
      call: 'POST api/confirm_mobile_money_transaction',
      body: () => ({ transac_id: state.transactions.all().at(-1)?.transac_id }),
    },
    {
      call: 'POST outside/kessamo/public/v1/transfer/TransfertMoney',
      body: form({ ...payer, country_id: '1', operator: 'kessamo', number_receiver: '0000000000', frais_kessamo: '0' }),
      wholeAnswer: { fields: { status: oneOf('SUCCESS'), transaction_details: details } },
    },
  ];
};
