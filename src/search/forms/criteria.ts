import type { FormPart } from '@/core/api/form';
import { badgeFamilies, firstBadge } from '@/core/people/badges';
import type { BadgeFamily, Civility } from '@/core/records/profile';

/** A row without a value is hidden. It keeps its family until it is shown again. */
export type BadgePair = { field: BadgeFamily; value?: string };

/** The criteria of the search for people, in the order of the rows. An undefined criterion has no row. */
export type Criteria = {
  pairs: BadgePair[];
  gender?: Civility;
  /** Empty until the list of countries is loaded. */
  country?: string;
  categories?: number[];
};

export const pairOf = (field: BadgeFamily): BadgePair => ({ field, value: firstBadge(field) });

export const firstCriteria: Criteria = {
  pairs: badgeFamilies.map(({ field }, index) => (index === 0 ? pairOf(field) : { field })),
};

export const withPair = (criteria: Criteria, index: number, pair: BadgePair): Criteria => ({
  ...criteria,
  pairs: criteria.pairs.map((other, otherIndex) => (otherIndex === index ? pair : other)),
});

/** Shows each hidden row that follows a visible one. */
export function withNextRows({ pairs, gender, country, categories }: Criteria): Criteria {
  return {
    pairs: pairs.map((pair, index) => (!pair.value && pairs[index - 1]?.value ? pairOf(pair.field) : pair)),
    gender: gender ?? (pairs.at(-1)?.value ? 'M' : undefined),
    country: country ?? (gender ? '' : undefined),
    categories: categories ?? (country === undefined ? undefined : []),
  };
}

export const hasAllRows = ({ pairs, gender, country, categories }: Criteria) =>
  [...pairs.map(({ value }) => value), gender, country, categories].every((row) => row !== undefined);

/** The fields of a badge are numbered by its row. Hidden rows count too. */
export const fieldsOf = ({ pairs, gender, country, categories }: Criteria): FormPart[] => [
  ...pairs.flatMap(({ field, value }, index): FormPart[] => {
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
