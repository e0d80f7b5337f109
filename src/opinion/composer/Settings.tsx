import { StyleSheet, View } from 'react-native';
import { useSession } from '@/core/session/session';
import { space } from '@/core/theme/size';
import { DropDownCountry } from '@/core/ui/pickers/DropDownCountry';
import { DropDownDuration } from '@/core/ui/pickers/DropDownDuration';
import { Switch } from '@/core/ui/Switch';
import { Text } from '@/core/ui/Text';
import { useInLanguage, useText } from '@/i18n/i18n';
import { useDraft, useDraftStore } from './draftStore';
import { AutoCompletePlace } from './pickers/AutoCompletePlace';
import { SettingRow } from './SettingRow';

const useIsGold = () => useSession((state) => !!state.user.user_gold);

export function Validity() {
  const text = useText();
  const { dispatch } = useDraftStore();
  const validity = useDraft((draft) => draft.sondValidity);
  if (!useIsGold()) return null;
  return (
    <SettingRow icon="clock" label={text('opinionScreen:opinionDuration')}>
      <DropDownDuration
        sondValidity={validity}
        setSondValidity={(sondValidity) => dispatch({ type: 'set', to: { sondValidity } })}
      />
    </SettingRow>
  );
}

export function PollSwitch() {
  const label = useText()('opinionScreen:poll');
  const { dispatch } = useDraftStore();
  const isOn = useDraft((draft) => draft.pollEnabled);
  return (
    <View style={styles.poll}>
      <Text aria-hidden type="label" weight="700">
        {label}
      </Text>
      <Switch
        label={label}
        value={isOn}
        onValueChange={(pollEnabled) => dispatch({ type: 'set', to: { pollEnabled } })}
      />
    </View>
  );
}

/** The countries whose users may vote in a gold user's poll. */
export function Countries() {
  const { dispatch } = useDraftStore();
  const hasPoll = useDraft((draft) => draft.pollEnabled);
  const countries = useDraft((draft) => draft.sondCountry);
  if (!useIsGold() || !hasPoll) return null;
  return (
    <View style={styles.countries}>
      <DropDownCountry
        purpose="vote"
        countries={countries}
        setCountries={(sondCountry) => dispatch({ type: 'set', to: { sondCountry } })}
      />
    </View>
  );
}

export function PlaceRow() {
  const { dispatch } = useDraftStore();
  const place = useDraft((draft) => draft.sondPlaceName);
  return (
    <AutoCompletePlace value={place} onChange={(sondPlaceName) => dispatch({ type: 'set', to: { sondPlaceName } })} />
  );
}

export function MediaDownload() {
  const label = useInLanguage()('Téléchargement des médias', 'Media download');
  const { dispatch } = useDraftStore();
  const isAllowed = useDraft((draft) => draft.mediaDownloadAllowed);
  const hasMainMedia = useDraft((draft) => !!draft.media.sond_picture);
  if (!hasMainMedia) return null;
  return (
    <SettingRow icon="download" label={label}>
      <Switch
        label={label}
        value={isAllowed}
        onValueChange={(mediaDownloadAllowed) => dispatch({ type: 'set', to: { mediaDownloadAllowed } })}
      />
    </SettingRow>
  );
}

const styles = StyleSheet.create({
  countries: { paddingBottom: space.m },
  poll: { flexDirection: 'row', alignItems: 'center', gap: space.s },
});
