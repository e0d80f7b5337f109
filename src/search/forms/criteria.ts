import type { FormPart } from '@/core/api/form';
import { badgeFamilies, firstBadge } from '@/core/people/badges';
import type { BadgeFamily, Civility } from '@/core/records/profile';

/** A badge and its family. A row without a badge is hidden, and keeps its family until it is shown again. */
export type BadgeCriterion = { field: BadgeFamily; value?: string };

/** The criteria of the search for people, in the order of the rows. An undefined criterion has no row. */
export type Criteria = {
  badges: BadgeCriterion[];
  gender?: Civility;
  /** Empty until the list of countries is loaded. */
  country?: string;
  categories?: number[];
};

export const defaultBadge = (field: BadgeFamily): BadgeCriterion => ({ field, value: firstBadge(field) });

export const firstCriteria: Criteria = {
  badges: badgeFamilies.map(({ field }, index) => (index === 0 ? defaultBadge(field) : { field })),
};

export const withBadge = (criteria: Criteria, index: number, badge: BadgeCriterion): Criteria => ({
  ...criteria,
  badges: criteria.badges.map((other, otherIndex) => (otherIndex === index ? badge : other)),
});

/** Shows each hidden row whose row above is already visible. */
export function withNextRows({ badges, gender, country, categories }: Criteria): Criteria {
  const showBelow = <Row>(rowAbove: unknown, row: Row | undefined, firstChoice: Row) =>
    row === undefined && rowAbove !== undefined ? firstChoice : row;
  return {
    badges: badges.map(({ field, value }, index) => ({
      field,
      value: showBelow(badges[index - 1]?.value, value, firstBadge(field)),
    })),
    gender: showBelow(badges.at(-1)?.value, gender, 'M'),
    country: showBelow(gender, country, ''),
    categories: showBelow(country, categories, []),
  };
}

export const hasAllRows = ({ badges, gender, country, categories }: Criteria) =>
  [...badges.map(({ value }) => value), gender, country, categories].every((row) => row !== undefined);

/** The fields of a badge are numbered by its row. Hidden rows count too. */
export const fieldsOf = ({ badges, gender, country, categories }: Criteria): FormPart[] => [
  ...badges.flatMap(({ field, value }, index): FormPart[] => {
    const number = index === 0 ? '' : index + 1;
    return value
      ? [
          [`badge_field${number}`, field],
          [`badge_value${number}`, value],
        ]
      : [];
  }),
  ['gender_name', gender],
  ['country_name', country || undefined],
  ['categories', categories?.length ? JSON.stringify(categories) : undefined],
];
