/**
 * Invisible characters that reverse the reading direction. They can make an address or a file name look like another
 * one.
 */
const DIRECTION_MARKS = /[\u061c\u200e\u200f\u202a-\u202e\u2066-\u2069]/g;

export const withoutDirectionMarks = (text: string) => text.replace(DIRECTION_MARKS, '');
