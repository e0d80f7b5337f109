/** The screen reader's label for one of `count` pictures. */
export function pictureLabel(inLanguage: (french: string, english: string) => string, index: number, count: number) {
  if (count < 2) return inLanguage('Photo', 'Picture');
  return inLanguage(`Photo ${index + 1} sur ${count}`, `Picture ${index + 1} of ${count}`);
}
