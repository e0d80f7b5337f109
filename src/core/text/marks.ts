// What counts as a hashtag and as a link in what people write. Both go on to the next blank, without the punctuation
// behind them, which belongs to the sentence, and without a bracket that was opened before them.

/** They end both, even where no blank follows: Chinese writes none. */
const ENDS = '«»“”„…—،؛؟۔、。，：；！？（）「」『』《》〈〉【】';
/** They belong to both as long as something follows. */
const STOPS = '.,:;!?\'"’*–|';
/** No address has them: what tags are made of, symbols, emoji. */
const NOT_IN_ADDRESS = '<>"`\\\\\\u200b\\u200e\\u200f\\u2014-\\u2018\\u201a-\\u2bff\\ud800-\\udfff';
/** In an address they follow a "/" or the like. Right behind a Latin letter it is the sentence that goes on. */
const CHINESE = '\\u3040-\\u30ff\\u3400-\\u9fff';

const lettersBut = (others: string) => `[^\\s()[\\]{}${ENDS}${others}]*`;

/** The letters, and between them a pair of brackets with what it holds, or another `piece`. */
const wordOf = (letters: string, inBrackets: string, piece: string) =>
  `${letters}(?:(?:\\(${inBrackets}\\)|\\[${inBrackets}\\]|\\{${inBrackets}\\}${piece})${letters})*(?<![${STOPS}])`;

const TAG = wordOf(lettersBut('|'), lettersBut('|'), '');
/** The next address may follow without a blank. */
const BETWEEN = ',;|';
const ADDRESS = `${wordOf(
  lettersBut(NOT_IN_ADDRESS + CHINESE + BETWEEN),
  lettersBut(NOT_IN_ADDRESS),
  `|[${BETWEEN}](?!https?://)|(?<![a-z\\d])[${CHINESE}]+`,
)}(?<!://)`;
const HAS_DOT = '(?=[^\\s/?#]{1,256}\\.[a-z\\d\\u00a1-\\uffff])';

/** With the blank before it. */
export const HASHTAG = new RegExp(`(?:^|\\s)#${TAG}(?<!(?:^|\\s)#)`, 'g');
export const LINK = new RegExp(`https?://${ADDRESS}`, 'gi');
/** In a field, and for a preview, "www." is enough. */
export const LOOSE_LINK = new RegExp(`(?:https?://|\\bwww\\.${HAS_DOT})${ADDRESS}`, 'gi');
