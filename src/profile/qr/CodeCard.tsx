import { StyleSheet, View } from 'react-native';
import { logBug } from '@/async/logBug';
import { color } from '@/core/theme/color';
import { radius, space, wp } from '@/core/theme/size';
import { type Glyph, Icon } from '@/core/ui/Icon';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';
import { useInLanguage } from '@/i18n/i18n';
import { showToast } from '@/platform/dialogs';
import { copyText, shareText } from '@/platform/share';
import { QrCode } from './QrCode';
import { type CodeOwner, profileCode, profileLink } from './profileCode';

/** The QR code of a profile, with buttons that scan another code, share the profile and copy its link. */
export function CodeCard({ user, onScan }: { user: CodeOwner; onScan: () => void }) {
  const inLanguage = useInLanguage();
  const onShare = () => void shareText(profileLink(user)).catch(logBug);
  const copyToClipboard = () =>
    void copyText(profileLink(user)).then(() => showToast(inLanguage('Lien copié.', 'Link copied.')), logBug);

  return (
    <View style={styles.card}>
      <View accessible role="img" aria-label={inLanguage('Code QR du profil', 'QR code of the profile')}>
        <QrCode text={profileCode(user)} />
      </View>
      <Text type="lead" color={color.white} numberOfLines={1}>
        @{user.user_username}
      </Text>
      <View style={styles.row}>
        <RoundAction
          icon={{ set: 'MaterialCommunityIcons', name: 'qrcode-scan' }}
          lines={[inLanguage('Scanner', 'Scan'), 'QR code']}
          onPress={onScan}
        />
        <RoundAction
          icon={{ name: 'share-2' }}
          lines={[inLanguage('Partager', 'Share'), inLanguage('profil', 'profile')]}
          onPress={onShare}
        />
        <RoundAction
          icon={{ name: 'link' }}
          lines={[inLanguage('Copier', 'Copy'), inLanguage('le lien', 'link')]}
          onPress={copyToClipboard}
        />
      </View>
    </View>
  );
}

type RoundActionProps = { icon: Glyph; lines: [string, string]; onPress: () => void };

function RoundAction({ icon, lines, onPress }: RoundActionProps) {
  return (
    <Touch aria-label={lines.join(' ')} onPress={onPress} style={styles.action}>
      <View style={styles.circle}>
        <Icon {...icon} color={color.white} />
      </View>
      <Text color={color.white} style={styles.actionText}>
        {lines.join('\n')}
      </Text>
    </Touch>
  );
}

const styles = StyleSheet.create({
  card: {
    alignItems: 'center',
    gap: space.l,
    margin: space.overlayEdge,
    paddingVertical: wp(40),
    borderRadius: radius.sheet,
    backgroundColor: color.secondary,
  },
  row: { flexDirection: 'row', alignSelf: 'stretch', justifyContent: 'space-evenly', marginTop: space.l },
  action: { alignItems: 'center', gap: space.s },
  circle: {
    width: wp(60),
    aspectRatio: 1,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: color.grayArgent,
    borderRadius: radius.round,
  },
  actionText: { textAlign: 'center' },
});
