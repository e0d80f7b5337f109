/*
 * Lays out a recording as a chat bubble, with the player above and the time below at the right
 * edge. It keeps no state: RecordingPlayer gets the uri and handles the playback.
 */
import { StyleSheet, View } from 'react-native';
import { color } from '@/core/theme/color';
import { radius, space } from '@/core/theme/size';
import { RecordingPlayer } from './RecordingPlayer';
import { MessageTime } from '@/chat/bubbles/Footer';

type Props = { uri: string; createdAt: string; isOwn: boolean };

/** A simple voice message: a player and the time, without a quote, a menu or a status. */
export function AudioMessage({ uri, createdAt, isOwn }: Props) {
  return (
    <View style={[styles.bubble, isOwn ? styles.own : styles.theirs]}>
      <RecordingPlayer uri={uri} />
      <View style={styles.footer}>
        <MessageTime createdAt={createdAt} color={color.white} />
      </View>
    </View>
  );
}

/**
 * `own` moves the bubble to the end of the row, while `theirs` sets no alignment and follows the
 * parent. Both have a coloured background, on which the time is white.
 */
const styles = StyleSheet.create({
  bubble: { width: '72%', gap: space.xs, padding: space.s, borderRadius: radius.card },
  own: { alignSelf: 'flex-end', backgroundColor: color.primary },
  theirs: { backgroundColor: color.secondary },
  footer: { alignItems: 'flex-end' },
});
