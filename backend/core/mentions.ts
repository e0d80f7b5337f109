/** `user_id`s of the people mentioned in a text as `@[Name](id)`; agoras are mentioned as `@[Agora|Title](id)`. */
export function mentionedUsers(text: string): number[] {
  const found = [...text.matchAll(/@\[(?!Agora\|)[^\]]*\]\((\d{1,12})\)/g)].map(([, id]) => Number(id));
  return [...new Set(found)];
}
