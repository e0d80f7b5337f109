/*
 * Draws a development page with people in the forms the app shows them: rows, chat rows, rows
 * beside a button, badges and the match dialog. Stories are stored before the profiles are
 * requested, because the rows read their story marks from storage. The button at the top then
 * changes that storage, which lets the marks be watched as they go from unseen to seen.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { SondUserFan } from '@/audience/SondUserFan';
import { call } from '@/core/api/call';
import { BadgeSondUser } from '@/core/people/BadgeSondUser';
import { DialogBadgeMatch } from '@/core/people/DialogBadgeMatch';
import { SondUser } from '@/core/people/SondUser';
import type { ProfileInfoAnswer, User } from '@/core/records/profile';
import type { StoriesAnswer } from '@/core/records/stories';
import { storage } from '@/core/storage/storage';
import { space, wp } from '@/core/theme/size';
import { Button } from '@/core/ui/Button';
import { Loading } from '@/core/ui/Loading';
import { OpenButton } from './OpenButton';
import { Section } from './Section';

/** Values of `connection_status`: the server lists each connected device. */
const ONLINE = [{}];
const OFFLINE: object[] = [];

/**
 * The order matters: People takes the first three by position and shows the first ten as SondUser,
 * so the special cases must stay ahead of the ten that just add length.
 */
const usernames = [
  'awa', // the signed-in user, gold
  'ben', // verified
  'fay', // verified and gold
  'maison', // a page
  'eve', // no picture
  'chloe', // no badges
  'leo', // no picture and no badges
  'anne_lise', // a long name
  'emmanuel_tk', // a long name
  'ibrahim_s', // a white badge
  // These make the list longer than the screen.
  ...['priya_n', 'kwame_o', 'ines_q', 'reto_a', 'zainab_u', 'callum_r', 'noah_mc', 'amelie_st', 'wout_d', 'margaux_l'],
];

async function loadPeople(): Promise<User[]> {
  // `SondUser` and `SondUserFan` mark people whose stories are in the storage.
  storage.stories.set((await call<StoriesAnswer>('api/story?page=1', { withoutSuccessFlag: true })).data.data);
  const load = (username: string) => call<ProfileInfoAnswer>(`api/profile/user-profile-info/${username}`);
  // Promise.all keeps the order of `usernames`, whichever answer comes first, but one failed
  // request rejects the whole list. flatMap joins the answers into one flat list.
  return (await Promise.all(usernames.map(load))).flatMap(({ user_profile_info }) => user_profile_info);
}

/** Marks the first unseen story as seen. */
function seeStories() {
  storage.stories.update((authors) => {
    // Finds the first author with at least one story that has no views. When there is none, `next`
    // is undefined and matches no author.
    const next = authors?.find(({ stories }) => stories.some(({ views }) => views.length === 0));
    // Gives all stories of that author one empty view, so the next press moves on: with two unseen
    // authors, the second press marks the second. Authors and stories are copied, not changed in
    // place.
    return authors?.map((author) =>
      author === next ? { ...author, stories: author.stories.map((story) => ({ ...story, views: [{}] })) } : author,
    );
  });
}

export function People() {
  const [people, setPeople] = useState<User[]>([]);
  useEffect(() => {
    // After a failure the list stays empty, so the page keeps showing Loading and the console has
    // the reason.
    loadPeople().then(setPeople, (error: unknown) => console.error('No people:', error));
  }, []);
  if (people.length === 0) return <Loading />;
  // Relies on the order of `usernames`: ben and fay serve the chat rows, awa and ben the badges.
  const [awa, ben, fay] = people;
  return (
    <>
      <Section title="SondUser">
        <Button text="See next stories" onPress={seeStories} />
        {people.slice(0, 10).map((person) => (
          <SondUser key={person.user_id} {...person} />
        ))}
        <SondUser
          user_name="Cuisine de chez nous"
          user_username="Cuisine_de_chez_nous"
          prof_picture="/missing.jpg"
          sourceFrom="Agora"
        />
      </Section>
      <Section title="SondUser in a chat: online, offline">
        <SondUser {...ben} sourceFrom="OneToOne" connection_status={ONLINE} />
        <SondUser {...fay} sourceFrom="OneToOne" connection_status={OFFLINE} />
      </Section>
      <Section title="SondUserFan beside buttons">
        {people.map((person) => (
          <View key={person.user_id} style={styles.row}>
            <View style={styles.person}>
              <SondUserFan {...person} />
            </View>
            <Button text="Become fan" variant="outlined" style={styles.button} />
          </View>
        ))}
      </Section>
      <Section title="BadgeSondUser, DialogBadgeMatch">
        <BadgeSondUser {...awa} />
        <BadgeSondUser {...ben} />
        <OpenButton title="DialogBadgeMatch">
          {(open, close) => ben && <DialogBadgeMatch user={ben} visible={open} setVisible={close} />}
        </OpenButton>
      </Section>
    </>
  );
}

/**
 * The person gets a share of the width and the button a fixed one, so long names have to fit into
 * what SondUserFan is given.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', paddingVertical: space.xs },
  person: { width: '63%' },
  button: { width: wp(105) },
});
