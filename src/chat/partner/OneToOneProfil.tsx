import { type RouteProp, useRoute } from '@react-navigation/native';
import { useQuery } from '@tanstack/react-query';
import { type ReactNode, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { call } from '@/core/api/call';
import { isUser, requireValid } from '@/core/api/checks';
import { segment } from '@/core/api/segment';
import { chatKeys } from '@/core/cache/keys';
import { PictureViewer } from '@/core/media/viewer/PictureViewer';
import type { RouteParams } from '@/core/navigation/routes';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { Avatar } from '@/core/people/Avatar';
import { Circle } from '@/core/people/Circle';
import { defaultPicture, fullName, type Person, pictureOf } from '@/core/people/person';
import { PersonName } from '@/core/people/PersonName';
import type { UserRow } from '@/core/records/profile';
import { column, radius, space, MIN_TOUCH_SIZE, textStyles, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { background_opinion } from '@/core/ui/assets';
import { Icon } from '@/core/ui/Icon';
import { Return } from '@/core/ui/Return';
import { Screen } from '@/core/ui/Screen';
import { Separator } from '@/core/ui/Separator';
import { Text } from '@/core/ui/Text';
import { ThemedTopBar } from '@/core/ui/ThemedTopBar';
import { Touch } from '@/core/ui/Touch';
import { useInLanguage, useText } from '@/i18n/i18n';
import { PrivacyAndSupport } from './PrivacyAndSupport';

async function loadPartner(user_id: number, signal: AbortSignal) {
  const path = `api/profile/user-profile-info/${segment(user_id)}?page=1`;
  const { user_profile_info } = await call<{ user_profile_info?: UserRow[] }>(path, { signal });
  return requireValid(user_profile_info?.[0], isUser);
}

/**
 * The card of a chat partner, opened from their messages or from the list of chats. Until the partner's record is
 * loaded, the route parameters are shown.
 */
export function OneToOneProfil() {
  const { user_to_tchat_with_id: user_id, ...fromRoute } = useRoute<RouteProp<RouteParams, 'OneToOneProfil'>>().params;
  const text = useText();
  const inLanguage = useInLanguage();
  const { accent } = useTheme();
  const { goBack, push } = useAppNavigation();
  const [isViewing, setViewing] = useState(false);
  const { data } = useQuery({
    queryKey: chatKeys.partner(user_id),
    queryFn: ({ signal }) => loadPartner(user_id, signal),
  });
  const partner: Person = data ?? fromRoute;
  const { user_surname, user_name } = partner;
  // A neutral picture while the gender is unknown: the route parameters may lack it.
  const placeholder = partner.user_civility ? defaultPicture(partner) : background_opinion;

  return (
    <Screen>
      <ThemedTopBar />
      <Return onPress={goBack}>
        <PersonName person={partner} style={styles.title} />
      </Return>
      <Separator />
      <ScrollView contentContainerStyle={styles.content}>
        <View style={styles.head}>
          <Circle
            label={inLanguage(`Photo de ${fullName(partner)}`, `Picture of ${fullName(partner)}`)}
            onPress={() => setViewing(true)}
            style={styles.picture}
          >
            <Avatar person={partner} placeholder={placeholder} />
          </Circle>
          <PersonName person={partner} style={styles.name} textStyle={textStyles.title} />
          <View style={styles.links}>
            <LinkButton
              label={text('oneToOneProfil:profil')}
              onPress={() => push('Profil', { user_id, user_surname, user_name })}
            >
              <Avatar person={partner} placeholder={placeholder} style={styles.smallPicture} />
            </LinkButton>
            <LinkButton label="OneToOne" onPress={goBack}>
              <Icon set="Ionicons" name="chatbubbles" size={30} color={accent} />
            </LinkButton>
          </View>
        </View>
        <PrivacyAndSupport partner={{ user_id, user_surname, user_name }} />
      </ScrollView>
      {isViewing && (
        <PictureViewer pictures={[{ uri: pictureOf(partner), placeholder }]} onClose={() => setViewing(false)} />
      )}
    </Screen>
  );
}

function LinkButton({ label, onPress, children }: { label: string; onPress: () => void; children: ReactNode }) {
  const { fill } = useTheme();
  return (
    <Touch aria-label={label} onPress={onPress} style={styles.link}>
      <View style={[styles.disc, { backgroundColor: fill }]}>{children}</View>
      <Text type="label" weight="500">
        {label}
      </Text>
    </Touch>
  );
}

const styles = StyleSheet.create({
  title: { maxWidth: '100%', paddingRight: MIN_TOUCH_SIZE },
  content: { ...column, padding: space.screenEdge, paddingVertical: space.xl, gap: space.xl },
  head: { alignItems: 'center', gap: space.l },
  picture: { width: wp(175) },
  name: { maxWidth: '100%' },
  links: { flexDirection: 'row', gap: space.xxl },
  link: { alignItems: 'center', gap: space.xs },
  disc: { width: wp(60), aspectRatio: 1, borderRadius: radius.round, alignItems: 'center', justifyContent: 'center' },
  smallPicture: { width: wp(42) },
});
