import { type Criteria, fieldsOf, firstCriteria, hasAllRows, defaultBadge, withNextRows, withBadge } from './criteria';

/** The criteria after this many presses on the button that adds a row. */
function pressed(times: number): Criteria {
  let criteria = firstCriteria;
  for (let press = 0; press < times; press++) criteria = withNextRows(criteria);
  return criteria;
}

const sent = (criteria: Criteria) =>
  fieldsOf(criteria)
    .filter(([, value]) => value !== undefined)
    .map((field) => field.join('='));

it('sends only the first badge until the user adds rows', () => {
  expect(sent(firstCriteria)).toEqual(['badge_field=user_badge_goal', 'badge_value=love']);
});

it('adds one row for each press, and sends no field for a row without a choice', () => {
  const addedFields = [1, 2, 3, 4, 5, 6, 7].map(
    (times) => sent(pressed(times)).length - sent(pressed(times - 1)).length,
  );
  const [badge, gender, country, categories] = [2, 1, 0, 0]; // no country and no category is chosen yet
  expect(addedFields).toEqual([badge, badge, badge, badge, gender, country, categories]);
  expect({ after6: hasAllRows(pressed(6)), after7: hasAllRows(pressed(7)) }).toEqual({ after6: false, after7: true });
  expect(pressed(8)).toEqual(pressed(7));
  expect(sent({ ...pressed(7), country: 'Mali', categories: [7, 3] }).slice(-3)).toEqual([
    'gender_name=M',
    'country_name=Mali',
    'categories=[7,3]',
  ]);
});

it('keeps the numbers of the badges below a removed one, which the next press restores with its family', () => {
  const secondRow = 1;
  const removed = withBadge(pressed(2), secondRow, { field: 'user_badge_color' });
  expect(sent(removed)).toEqual([
    'badge_field=user_badge_goal',
    'badge_value=love',
    'badge_field3=user_badge_hobby',
    'badge_value3=travel',
  ]);
  const restored = withBadge(pressed(3), secondRow, defaultBadge('user_badge_color'));
  expect(withNextRows(removed)).toEqual(restored); // the press also adds a fourth badge
});
