const readConfig = () => jest.isolateModules(() => jest.requireActual('../app.config'));

const mtn = '{"method_id":5,"method_tag":"MTN_MOMO","method_name":"MTN MoMo","method_fees":"2"}';

test.each([
  ['COIN_OFFERS', '[{"price_id":2,"coins":400,"amount":1}]', true],
  ['COIN_OFFERS', '[{"price_id":2,"coins":400,"amount":1}', false],
  ['COIN_OFFERS', '{"price_id":2,"coins":400,"amount":1}', false],
  ['COIN_OFFERS', '[{"price_id":2,"coins":400,"amount":1},{"price_id":3,"coin":400,"amount":1}]', false],
  ['PAYMENT_METHODS', `[${mtn}]`, true],
  ['PAYMENT_METHODS', `[${mtn.replace('MTN_MOMO', 'MTN')}]`, false],
  ['PAYMENT_METHODS', `[${mtn},null]`, false],
])('with EXPO_PUBLIC_%s=%s the build succeeds: %s', (name, value, isBuilt) => {
  process.env[`EXPO_PUBLIC_${name}`] = value;
  if (isBuilt) expect(readConfig).not.toThrow();
  else expect(readConfig).toThrow(`EXPO_PUBLIC_${name} isn't a valid list`);
  delete process.env[`EXPO_PUBLIC_${name}`];
});
