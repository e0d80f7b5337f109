import { ScrollView, StyleSheet, View } from 'react-native';
import Animated, { Easing, FadeIn, ReduceMotion, SlideInDown, SlideOutDown } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { color } from '@/core/theme/color';
import { FADE_MS, SLIDE_MS, usePrefersReducedMotion } from '@/core/theme/motion';
import { radius, space, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Button } from '@/core/ui/Button';
import { type Glyph, Icon } from '@/core/ui/Icon';
import { Overlay } from '@/core/ui/Overlay';
import { SafeSides } from '@/core/ui/SafeSides';
import { Text } from '@/core/ui/Text';
import { ThemedTopBar } from '@/core/ui/ThemedTopBar';
import { useText } from '@/i18n/i18n';

const slideIn = SlideInDown.duration(SLIDE_MS).easing(Easing.out(Easing.cubic));
const slideOut = SlideOutDown.duration(SLIDE_MS);
const fadeIn = FadeIn.duration(FADE_MS).reduceMotion(ReduceMotion.Never);

/** A page that explains why the app needs its permissions. */
export function PermissionsExplainer({ onContinue, onClose }: { onContinue: () => void; onClose: () => void }) {
  const text = useText();
  const { colors, quiet } = useTheme();
  const isLessMotion = usePrefersReducedMotion();
  const { top, bottom } = useSafeAreaInsets();
  const title = text('opinionScreen:allowAccessToTheCameraAndYourGalleryOnTheFollowingScreenTo');

  return (
    <Overlay label={title} onClose={onClose}>
      <Animated.View
        entering={isLessMotion ? fadeIn : slideIn}
        exiting={slideOut}
        style={[styles.page, { paddingTop: top, paddingBottom: bottom, backgroundColor: colors.backgroundColor }]}
      >
        <ThemedTopBar />
        <SafeSides style={styles.page}>
          <ScrollView contentContainerStyle={styles.content}>
            <Text role="heading" type="heading">
              {title}
            </Text>
            <Reason icon={{ name: 'camera' }} label="Camera">
              {text('opinionScreen:takePhotosOfWhatYouWantToPost')}
            </Reason>
            <Reason icon={{ name: 'video' }} label="Camera video">
              {text('opinionScreen:captureVideosOfWhatYouWantToPost')}
            </Reason>
            <Reason icon={{ name: 'mic' }} label="Microphone">
              {text('opinionScreen:recordAudioThatYouCanPostOrCommentOn')}
            </Reason>
            <Reason icon={{ name: 'image' }} label={text('opinionScreen:gallery')}>
              {text('opinionScreen:selectPhotosAndVideosFromYourGalleryAndPublishThem')}
            </Reason>
            <Reason icon={{ name: 'folder' }} label={text('opinionScreen:storage')}>
              {text('opinionScreen:downloadAndSaveImagesVideosMediaAndFiles')}
            </Reason>
            <Text color={quiet}>{text('opinionScreen:youCanChangeThisOptionLaterInTheApplicationConfiguration')}</Text>
          </ScrollView>
          <Button text={text('opinionScreen:continue')} onPress={onContinue} style={styles.button} />
        </SafeSides>
      </Animated.View>
    </Overlay>
  );
}

function Reason({ icon, label, children }: { icon: Glyph; label: string; children: string }) {
  return (
    <View style={styles.reason}>
      <View style={styles.frame}>
        <Icon {...icon} size={22} color={color.primary} />
      </View>
      <View style={styles.words}>
        <Text weight="700">{label}</Text>
        <Text>{children}</Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  content: { flexGrow: 1, justifyContent: 'center', gap: space.xl, padding: space.overlayEdge },
  reason: { flexDirection: 'row', alignItems: 'center', gap: space.l },
  frame: {
    width: wp(48),
    height: wp(48),
    borderRadius: radius.round,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: color.white,
    borderWidth: 1,
    borderColor: color.grayeTain,
  },
  words: { flex: 1, gap: space.xs },
  button: { width: 'auto', marginHorizontal: space.overlayEdge, marginVertical: space.l },
});
