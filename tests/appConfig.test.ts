const readConfig = () => jest.isolateModules(() => jest.requireActual('../app.config'));

const offer = '{"price_id":2,"coins":400,"amount":1}';
const method = '{"method_id":5,"method_tag":"MTN_MOMO","method_name":"MTN MoMo","method_fees":"2"}';

afterEach(() => {
  delete process.env.EXPO_PUBLIC_COIN_OFFERS;
  delete process.env.EXPO_PUBLIC_PAYMENT_METHODS;
});

test('the build accepts lists of coin offers and payment methods', () => {
  process.env.EXPO_PUBLIC_COIN_OFFERS = `[${offer}]`;
  process.env.EXPO_PUBLIC_PAYMENT_METHODS = `[${method}]`;
  expect(readConfig).not.toThrow();
});

test.each([
  ['without its last bracket', 'COIN_OFFERS', `[${offer}`],
  ['without brackets', 'COIN_OFFERS', offer],
  ['with a misspelt field', 'COIN_OFFERS', `[${offer},${offer.replace('coins', 'coin')}]`],
  ['with an unknown payment method', 'PAYMENT_METHODS', `[${method.replace('MTN_MOMO', 'MTN')}]`],
  ['with an empty entry', 'PAYMENT_METHODS', `[${method},null]`],
])('the build refuses a list %s', (_, name, value) => {
  process.env[`EXPO_PUBLIC_${name}`] = value;
  expect(readConfig).toThrow(`EXPO_PUBLIC_${name} isn't a valid list`);
});
