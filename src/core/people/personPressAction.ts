/** The screen that shows the person. Only these screens differ from the default. */
export type PersonSource = 'CreateOpinion' | 'Share' | 'Audience' | 'OneToOne' | 'Profil' | (string & {});

/** Decides what a press on a person does: call `onPress`, open the profile, or both. */
export function personPressAction(
  source: PersonSource | undefined,
  hasProfile: boolean,
): { callsOnPress: boolean; opensBy?: 'navigate' | 'replace' } {
  if (source === 'CreateOpinion' || source === 'OneToOne' || !hasProfile) return { callsOnPress: true };
  if (source === 'Audience' || source === 'Profil') return { callsOnPress: false, opensBy: 'replace' };
  return { callsOnPress: source === 'Share', opensBy: 'navigate' };
}
