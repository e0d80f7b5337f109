// The patterns for hashtags and links in the texts of users. Both end at the next space. Punctuation at their end is
// part of the sentence, and so is a closing bracket that was opened before them.

/** These characters always end a hashtag or link, even without a space: Chinese has no spaces. */
const ALWAYS_ENDS = '«»“”„…—،؛؟۔、。，：；！？（）「」『』《》〈〉【】';
/** These characters may be inside a hashtag or link, but not at its end. */
const NOT_AT_END = '.,:;!?\'"’*–|';
/** Characters that no address contains: those of HTML tags, symbols, emoji. */
const NOT_IN_ADDRESS = '<>"`\\\\\\u200b\\u200e\\u200f\\u2014-\\u2018\\u201a-\\u2bff\\ud800-\\udfff';
/**
 * Chinese and Japanese letters are part of an address only after a character such as "/". Directly after a Latin letter
 * they continue the sentence.
 */
const CHINESE = '\\u3040-\\u30ff\\u3400-\\u9fff';

const lettersExcept = (excluded: string) => `[^\\s()[\\]{}${ALWAYS_ENDS}${excluded}]*`;

/** Letters, and between them pairs of brackets with their content, or another `piece`. */
const wordOf = (letters: string, inBrackets: string, piece: string) =>
  `${letters}(?:(?:\\(${inBrackets}\\)|\\[${inBrackets}\\]|\\{${inBrackets}\\}${piece})${letters})*(?<![${NOT_AT_END}])`;

const TAG = wordOf(lettersExcept('|'), lettersExcept('|'), '');
/** Separators after which the next address may follow without a space. */
const BETWEEN = ',;|';
const ADDRESS = `${wordOf(
  lettersExcept(NOT_IN_ADDRESS + CHINESE + BETWEEN),
  lettersExcept(NOT_IN_ADDRESS),
  `|[${BETWEEN}](?!https?://)|(?<![a-z\\d])[${CHINESE}]+`,
)}(?<!://)`;
const HAS_DOT = '(?=[^\\s/?#]{1,256}\\.[a-z\\d\\u00a1-\\uffff])';

/** Includes the space before the hashtag. */
export const HASHTAG = new RegExp(`(?:^|\\s)#${TAG}(?<!(?:^|\\s)#)`, 'g');
export const LINK = new RegExp(`https?://${ADDRESS}`, 'gi');
/** Also matches addresses that start with "www.". For text fields and previews. */
export const LOOSE_LINK = new RegExp(`(?:https?://|\\bwww\\.${HAS_DOT})${ADDRESS}`, 'gi');
