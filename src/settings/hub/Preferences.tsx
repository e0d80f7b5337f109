import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import type { UserSettings } from '@/core/records/settings';
import { storage } from '@/core/storage/storage';
import { useStored } from '@/core/storage/useStored';
import { space, MIN_TOUCH_SIZE } from '@/core/theme/size';
import { type Theme, useTheme } from '@/core/theme/theme';
import { Button } from '@/core/ui/Button';
import { Dropdown } from '@/core/ui/Dropdown';
import type { Choice } from '@/core/ui/DropdownList';
import { RadioRow } from '@/core/ui/RadioRow';
import { Spinner } from '@/core/ui/Spinner';
import { Text } from '@/core/ui/Text';
import { useLanguage, useText } from '@/i18n/i18n';
import type { Language } from '@/i18n/texts';
import { Block } from '../layout';
import { chooseLanguage, pendingSettings, saveSetting } from './userSettings';

const themes: Choice<Theme>[] = [
  { value: 'light', label: 'Light' },
  { value: 'dark', label: 'Dark' },
];

type Props = { isLoading: boolean; hasFailed: boolean; onRetry: () => void };

/** The settings for languages, theme, mentions and e-mails. */
export function Preferences(load: Props) {
  const text = useText();
  const language = useLanguage();
  const { theme, toggleTheme } = useTheme();
  const stored = useStored(storage.userSettings);
  const changes = useStore(pendingSettings());
  const settings = { ...stored, ...changes };

  const languages: Choice<Language>[] = [
    { value: 'fr', label: text('profilParam:french') },
    { value: 'en', label: text('profilParam:english') },
  ];
  const mentions: Choice<UserSettings['user_tagged_by']>[] = [
    { value: 'EVERYBODY', label: text('profilParam:everybody') },
    { value: 'BUDDIES_AND_FOLLOWERS', label: text('profilParam:buddiesAndFollowers') },
    { value: 'NOBODY', label: text('profilParam:nobody') },
  ];
  const fallback = load.isLoading ? <LoadingRow /> : load.hasFailed && <FailedRow onRetry={load.onRetry} />;

  return (
    <Block>
      <Picker title={text('profilParam:language')} choices={languages} value={language} onChange={chooseLanguage} />
      <Picker
        title={text('profilParam:preferredLanguage')}
        choices={languages}
        value={settings.user_langue || (fallback ? undefined : language)}
        onChange={(value) => saveSetting('user_langue', value)}
        fallback={fallback}
      />
      <Picker title="Theme" choices={themes} value={theme} onChange={(value) => value !== theme && toggleTheme()} />
      <Picker
        title={text('profilParam:whoCanMentionYou')}
        choices={mentions}
        value={settings.user_tagged_by}
        onChange={(value) => saveSetting('user_tagged_by', value)}
        fallback={fallback}
      />
      <Setting title={text('profilParam:unsubscribeEmailNotification')}>
        <RadioRow
          label={text('profilParam:unsubscribeEmailNotification')}
          content={[
            { key: 1, text: text('profilParam:yes') },
            { key: 0, text: text('profilParam:no') },
          ]}
          radioButtonSelected={Number(settings.user_email_notification)} // 1: unsubscribed
          onChange={(key) => saveSetting('user_email_notification', key ? 1 : 0)}
        />
      </Setting>
    </Block>
  );
}

function Setting({ title, children }: { title: string; children: ReactNode }) {
  return (
    <View style={styles.setting}>
      <Text role="heading" weight="700">
        {title}
      </Text>
      {children}
    </View>
  );
}

type PickerProps<Value> = {
  title: string;
  choices: Choice<Value>[];
  value: Value | undefined;
  onChange: (value: Value) => void;
  /** Shown instead of the dropdown while there is no value. */
  fallback?: ReactNode;
};

function Picker<Value extends string>({ title, fallback, ...dropdown }: PickerProps<Value>) {
  return (
    <Setting title={title}>
      {!dropdown.value && fallback ? fallback : <Dropdown placeholder={title} {...dropdown} />}
    </Setting>
  );
}

function LoadingRow() {
  const text = useText();
  const { quiet } = useTheme();
  return (
    <View style={styles.row}>
      <Spinner color={quiet} label={text('profil:loading')} />
      <Text aria-hidden color={quiet}>
        {text('profil:loading')}
      </Text>
    </View>
  );
}

function FailedRow({ onRetry }: { onRetry: () => void }) {
  const text = useText();
  const { quiet } = useTheme();
  return (
    <View style={styles.row}>
      <Text color={quiet} style={styles.words}>
        {text('profil:aProblemHasOccurred')}
      </Text>
      <Button variant="plain" text={text('profil:retry')} onPress={onRetry} style={styles.retry} />
    </View>
  );
}

const styles = StyleSheet.create({
  setting: { gap: space.s },
  row: { flexDirection: 'row', alignItems: 'center', gap: space.s, minHeight: MIN_TOUCH_SIZE },
  words: { flex: 1 },
  retry: { width: 'auto' },
});
