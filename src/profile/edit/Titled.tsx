import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { radius, space, type } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { MentionneInput } from '@/core/text/MentionneInput';
import { FRAME } from '@/core/ui/FormTextInput';
import { Text } from '@/core/ui/Text';
import { BuddySuggestions } from './BuddySuggestions';

export function Titled({ title, children }: { title: string; children: ReactNode }) {
  const { accent } = useTheme();
  return (
    <View style={styles.titled}>
      <Text weight="700" color={accent}>
        {title}
      </Text>
      {children}
    </View>
  );
}

type Props = { title: string; value: string; setValue: (value: string) => void };

/** A text in which buddies can be mentioned. */
export function MentionField({ title, ...input }: Props) {
  const { field } = useTheme();
  return (
    <Titled title={title}>
      <MentionneInput
        {...input}
        placeholder={title}
        Suggestions={BuddySuggestions}
        linkStyle={styles.link}
        style={[styles.text, { backgroundColor: field }]}
      />
    </Titled>
  );
}

const styles = StyleSheet.create({
  titled: { gap: space.xs },
  text: { ...type.body, borderWidth: 1, borderColor: FRAME, borderRadius: radius.control },
  link: { fontFamily: 'Inter700', textDecorationLine: 'underline' },
});
