import { useIsFocused } from '@react-navigation/native';
import { useQuery } from '@tanstack/react-query';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { color } from '@/core/theme/color';
import { radius, space, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { FailedState } from '@/core/ui/FailedState';
import { Icon } from '@/core/ui/Icon';
import { Loading } from '@/core/ui/Loading';
import { SafeSides } from '@/core/ui/SafeSides';
import { Touch } from '@/core/ui/Touch';
import { useScreenFocus } from '@/core/ui/useScreenFocus';
import { useInLanguage, useText } from '@/i18n/i18n';
import { SystemBars } from '@/platform/screen';
import { buddiesToKnowQuery } from '../queries';
import { Carousel } from './Carousel';
import { NoSuggestions } from './NoSuggestions';

/**
 * People whom the viewer may know through common buddies, as a carousel. The route's name, `BuddyYouMayKnow`, is without
 * the typo.
 */
export function BuddyYoyMayKnow() {
  const text = useText();
  const inLanguage = useInLanguage();
  const { goBack } = useAppNavigation();
  const { colors } = useTheme();
  const closeButton = useScreenFocus();
  const { top } = useSafeAreaInsets();
  const isFocused = useIsFocused();
  const { data: people, isError, refetch } = useQuery(buddiesToKnowQuery);
  return (
    <View style={[styles.page, { backgroundColor: colors.backgroundColor }]}>
      <SafeSides style={styles.content}>
        {people?.length ? (
          <>
            {isFocused && <SystemBars hidden statusBackground="transparent" />}
            <Carousel people={people} />
          </>
        ) : people ? (
          <NoSuggestions />
        ) : isError ? (
          <FailedState onRetry={() => void refetch()} />
        ) : (
          <Loading text={`${text('profil:BuddyYouMayKnow')}...`} />
        )}
        <Touch
          ref={closeButton}
          pressEffect="dim"
          aria-label={inLanguage('Fermer', 'Close')}
          onPress={goBack}
          style={[styles.close, { top: top + space.s }]}
        >
          <View style={styles.disc}>
            <Icon name="x" color={color.black} />
          </View>
        </Touch>
      </SafeSides>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  content: { flex: 1 },
  close: { position: 'absolute', left: space.s, alignItems: 'center', justifyContent: 'center' },
  // A white disc, since the button is above pictures of any colour.
  disc: {
    width: wp(30),
    height: wp(30),
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.round,
    backgroundColor: color.white,
  },
});
