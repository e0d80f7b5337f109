import { type Criteria, fieldsOf, firstCriteria, hasAllRows, defaultBadge, withNextRows, withBadge } from './criteria';

const pressed = (times: number): Criteria => (times === 0 ? firstCriteria : withNextRows(pressed(times - 1)));
const sent = (criteria: Criteria) =>
  fieldsOf(criteria)
    .filter(([, value]) => value !== undefined)
    .map((field) => field.join('='));

it('sends only the first badge until the user adds rows', () => {
  expect(sent(firstCriteria)).toEqual(['badge_field=user_badge_goal', 'badge_value=love']);
});

it('adds one row for each press, and sends no field for a row without a choice', () => {
  expect([1, 2, 3, 4, 5, 6, 7].map((times) => sent(pressed(times)).length)).toEqual([4, 6, 8, 10, 11, 11, 11]);
  expect({ after6: hasAllRows(pressed(6)), after7: hasAllRows(pressed(7)) }).toEqual({ after6: false, after7: true });
  expect(pressed(8)).toEqual(pressed(7));
  expect(sent({ ...pressed(7), country: 'Mali', categories: [7, 3] }).slice(-3)).toEqual([
    'gender_name=M',
    'country_name=Mali',
    'categories=[7,3]',
  ]);
});

it('numbers a badge by its row, and restores a removed row with its family, together with the next row', () => {
  const removed = withBadge(pressed(3), 1, { field: 'user_badge_color' });
  expect(sent(removed).slice(2, 4)).toEqual(['badge_field3=user_badge_hobby', 'badge_value3=travel']);
  expect(withNextRows(removed)).toEqual(withBadge(pressed(4), 1, defaultBadge('user_badge_color')));
});
