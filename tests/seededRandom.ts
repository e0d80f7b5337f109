/** Random whole numbers below a limit, the same ones for the same seed: `below(3)` gives 0, 1 or 2. */
export function seededRandom(seed: number) {
  let state = seed * 7919;
  return (limit: number) => (state = (state * 48_271) % 2_147_483_647) % limit;
}
