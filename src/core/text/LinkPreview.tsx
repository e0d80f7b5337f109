import { useNavigation } from '@react-navigation/native';
import { skipToken, useQuery } from '@tanstack/react-query';
import { type RefObject, useEffect, useRef, useState } from 'react';
import { Dimensions, StyleSheet, View } from 'react-native';
import { linkPreviewKeys } from '../cache/keys';
import { useOnScreenLeft } from '../navigation/useOnScreenLeft';
import { radius, space, wp } from '../theme/size';
import { useTheme } from '../theme/theme';
import { FadeIn } from '../ui/FadeIn';
import { Picture, ratioOf } from '../ui/Picture';
import { openWebPage } from '../ui/openWebPage';
import { isUntouched, noteLayoutShift } from '../ui/doubleTapGuard';
import { Text } from '../ui/Text';
import { TouchArea } from '../ui/TouchArea';
import { loadPreview, type PreviewedPage } from './loadPreview';
import { firstAddress, hostOf } from './previewAddress';

const TYPING_PAUSE_MS = 500;
/** A page can't push the rest of a list out of sight. */
const TALLEST = 1 / 2;

/** A page is asked once in a session, and an address that is being typed not letter by letter. */
function usePreview(address: string | null) {
  const [settled, setSettled] = useState(address);
  useEffect(() => {
    const pause = setTimeout(() => setSettled(address), TYPING_PAUSE_MS);
    return () => clearTimeout(pause);
  }, [address]);

  return useQuery({
    queryKey: linkPreviewKeys.page(settled),
    queryFn: settled ? ({ signal }) => loadPreview(settled, signal) : skipToken,
    staleTime: Infinity,
    retry: false,
  }).data;
}

const LOOK_EVERY_MS = 500;
/** What stands so high is behind a header. */
const HEADERS = 150;

/** By screen, the texts that stand there without their page. */
const bare = new WeakMap<object, Set<string>>();

/**
 * False while the preview would push what is read, such as a like button that a finger is on its way to: one that was
 * not there from the start waits until its place is below the window, or another screen in front. Above the window it goes
 * on waiting: there it would push all that is in view. On a screen that was opened for this text it also comes as long as
 * nobody has touched that.
 */
function useHasRoom(text: string, isKnown: boolean, place: RefObject<View | null>, isOpened?: boolean) {
  const screen = useNavigation();
  // A list drops the rows that are far away: they must come back as high as they were.
  const [hasRoom, setHasRoom] = useState(() => isKnown && !bare.get(screen)?.has(text));
  const isUnseen = useRef(isKnown);
  const isWaiting = isKnown && !hasRoom;
  const lastY = useRef(0); // a hidden screen has no places
  useOnScreenLeft(() => {
    if (isWaiting && lastY.current > HEADERS) setHasRoom(true);
  });
  useEffect(() => {
    const texts = bare.get(screen) ?? new Set();
    if (hasRoom) texts.delete(text);
    else bare.set(screen, texts.add(text));
  }, [screen, text, hasRoom]);
  useEffect(() => {
    if (!isWaiting) return;
    const look = () =>
      place.current?.measureInWindow((_x, y) => {
        lastY.current = y;
        const isInView = y < Dimensions.get('window').height;
        const mayPush = isUnseen.current ? y > HEADERS : isOpened && isUntouched();
        isUnseen.current = false;
        if (isInView && !mayPush) return;
        if (isInView) noteLayoutShift();
        setHasRoom(true);
      });
    look();
    const looking = setInterval(look, LOOK_EVERY_MS);
    return () => clearInterval(looking);
  }, [isWaiting, place, isOpened]);
  return hasRoom;
}

type Props = {
  text: string;
  /** Of its words, on a ground that is not the theme's. */
  color?: string;
};

/** The first page that a text links to: its title, description, picture and host. Nothing until they are known. */
export function LinkPreview({ text, color }: Props) {
  const address = firstAddress(text);
  const preview = usePreview(address);
  return preview && address && <Card address={address} preview={preview} color={color} />;
}

/** The same under a text that is read: nothing that somebody aims at moves when it comes. */
export function SteadyLinkPreview({ text, isOpened }: { text: string; isOpened?: boolean }) {
  const address = firstAddress(text);
  const preview = usePreview(address);
  const place = useRef<View>(null);
  const hasRoom = useHasRoom(text, !!preview, place, isOpened);
  if (!preview || !address) return null;
  return hasRoom ? <Card address={address} preview={preview} /> : <View ref={place} />;
}

function Card({ address, preview, color }: { address: string; preview: PreviewedPage; color?: string }) {
  const { byTheme, quiet, line } = useTheme();
  const { title, description, picture } = preview;

  return (
    <TouchArea onPress={() => openWebPage(address)}>
      <FadeIn style={[styles.card, { borderColor: color ?? line }]}>
        <View style={styles.words}>
          <Text weight="700" color={color} numberOfLines={2}>
            {title}
          </Text>
          {description !== '' && (
            <Text color={color ?? byTheme(undefined, quiet)} numberOfLines={3}>
              {description}
            </Text>
          )}
          <Text type="note" color={color ?? quiet} numberOfLines={1}>
            {hostOf(address)}
          </Text>
        </View>
        {picture && (
          <Picture
            uri={picture.uri}
            label=""
            ratio={Math.max(ratioOf(picture.width, picture.height) ?? 1, TALLEST)}
            enforceEarlyResizing // an iPhone would unpack a stranger's picture whole, and end the app over a huge one
          />
        )}
      </FadeIn>
    </TouchArea>
  );
}

const styles = StyleSheet.create({
  card: { marginTop: space.xs, marginBottom: wp(10), borderWidth: 1, borderRadius: radius.card, overflow: 'hidden' },
  words: { gap: space.xs, padding: space.m },
});
