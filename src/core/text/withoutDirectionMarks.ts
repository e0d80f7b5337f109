/** They can turn letters around, so that an address or a file's name reads as another. */
const DIRECTION_MARKS = /[\u061c\u200e\u200f\u202a-\u202e\u2066-\u2069]/g;

export const withoutDirectionMarks = (text: string) => text.replace(DIRECTION_MARKS, '');
