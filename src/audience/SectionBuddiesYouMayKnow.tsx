/** The strip of people who match, above Home's first opinion. */
export function SectionBuddiesYouMayKnow() {
  return null;
}
