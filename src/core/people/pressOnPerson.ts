/** The screen that a person stands on, where it makes a difference. */
export type PersonSource = 'CreateOpinion' | 'Share' | 'Audience' | 'OneToOne' | 'Profil' | (string & {});

/** What a press on a person does: tell the caller, open the profile, or both. */
export function pressOnPerson(
  source: PersonSource | undefined,
  hasProfile: boolean,
): { tellsCaller: boolean; opensBy?: 'navigate' | 'replace' } {
  if (source === 'CreateOpinion' || source === 'OneToOne' || !hasProfile) return { tellsCaller: true };
  if (source === 'Audience' || source === 'Profil') return { tellsCaller: false, opensBy: 'replace' };
  return { tellsCaller: source === 'Share', opensBy: 'navigate' };
}
