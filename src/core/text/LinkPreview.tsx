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
import { isScreenUntouched, noteLayoutShift } from '../ui/doubleTapGuard';
import { Text } from '../ui/Text';
import { TouchArea } from '../ui/TouchArea';
import { loadPreview, type PreviewedPage } from './loadPreview';
import { firstAddress, hostOf } from './previewAddress';

const TYPING_PAUSE_MS = 500;
/** Width over height. A higher picture is cropped, so that a page can't fill the whole screen. */
const MIN_RATIO = 1 / 2;

/** Loads a page once per session. While the user types an address, the request is debounced. */
function usePreview(address: string | null) {
  const [debounced, setDebounced] = useState(address);
  useEffect(() => {
    const timer = setTimeout(() => setDebounced(address), TYPING_PAUSE_MS);
    return () => clearTimeout(timer);
  }, [address]);

  return useQuery({
    queryKey: linkPreviewKeys.page(debounced),
    queryFn: debounced ? ({ signal }) => loadPreview(debounced, signal) : skipToken,
    staleTime: Infinity,
    retry: false,
  }).data;
}

const CHECK_INTERVAL_MS = 500;
/** The top of the screen, which a header may cover. */
const HEADER_HEIGHT = 150;

/** For each screen, the texts whose preview was not shown because it loaded too late. */
const withoutPreview = new WeakMap<object, Set<string>>();

/**
 * Whether a preview may be shown. A preview that loads after its text was rendered would move the rows that the user is
 * reading or about to tap. So it is hidden until its position is below the visible part, or until another screen covers
 * this one. Above the visible part it stays hidden, since it would move all visible rows.
 *
 * `isOpened`: the opinion has its own screen. There the preview may also appear until the user touches the screen.
 */
function useMayShow(text: string, isLoaded: boolean, position: RefObject<View | null>, isOpened?: boolean) {
  const screen = useNavigation();
  // A list unmounts rows that are far away. When they re-mount, they must have the same height as before.
  const [mayShow, setMayShow] = useState(() => isLoaded && !withoutPreview.get(screen)?.has(text));
  const isRowUnseen = useRef(isLoaded); // the row has just mounted, so the user hasn't seen it yet
  const isWaiting = isLoaded && !mayShow;
  const lastY = useRef(0); // a hidden screen can't be measured
  useOnScreenLeft(() => {
    if (isWaiting && lastY.current > HEADER_HEIGHT) setMayShow(true);
  });
  useEffect(() => {
    const texts = withoutPreview.get(screen) ?? new Set();
    if (mayShow) texts.delete(text);
    else withoutPreview.set(screen, texts.add(text));
  }, [screen, text, mayShow]);
  useEffect(() => {
    if (!isWaiting) return;
    const check = () =>
      position.current?.measureInWindow((_x, y) => {
        lastY.current = y;
        const isBelowScreen = y >= Dimensions.get('window').height;
        const mayMoveRows = isRowUnseen.current ? y > HEADER_HEIGHT : isOpened && isScreenUntouched();
        isRowUnseen.current = false;
        if (!isBelowScreen && !mayMoveRows) return;
        if (!isBelowScreen) noteLayoutShift();
        setMayShow(true);
      });
    check();
    const interval = setInterval(check, CHECK_INTERVAL_MS);
    return () => clearInterval(interval);
  }, [isWaiting, position, isOpened]);
  return mayShow;
}

type Props = {
  text: string;
  /** The text colour, if the background isn't that of the theme. */
  color?: string;
};

/**
 * A card for the first link in a text, with the page's title, description, picture and host. Renders nothing until the
 * page has loaded.
 */
export function LinkPreview({ text, color }: Props) {
  const address = firstAddress(text);
  const preview = usePreview(address);
  return preview && address && <Card address={address} preview={preview} color={color} />;
}

/** A `LinkPreview` for lists and screens. It appears only when it doesn't move rows that the user sees. */
export function SteadyLinkPreview({ text, isOpened }: { text: string; isOpened?: boolean }) {
  const address = firstAddress(text);
  const preview = usePreview(address);
  const position = useRef<View>(null);
  const mayShow = useMayShow(text, !!preview, position, isOpened);
  if (!preview || !address) return null;
  return mayShow ? <Card address={address} preview={preview} /> : <View ref={position} />;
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
            ratio={Math.max(ratioOf(picture.width, picture.height) ?? 1, MIN_RATIO)}
            enforceEarlyResizing // otherwise iOS decodes a huge picture in full size, and may run out of memory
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
