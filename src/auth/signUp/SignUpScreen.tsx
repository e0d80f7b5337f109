import { useNavigation, usePreventRemove } from '@react-navigation/native';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { space, MIN_TOUCH_SIZE, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Return } from '@/core/ui/Return';
import { Text } from '@/core/ui/Text';
import { useText } from '@/i18n/i18n';
import type { TextKey } from '@/i18n/texts';
import { FormScreen } from '../form/FormScreen';

export type Step = 1 | 2;

type Props = {
  step: Step;
  onFirstStep: () => void;
  subtitle?: TextKey;
  /** Why the last attempt failed. */
  notice: TextKey | null;
  /** Shows the light theme even if the app uses the dark one. */
  isWhite?: boolean;
  children: ReactNode;
};

/** The layout of the two sign-up forms, which have two steps each. */
export function SignUpScreen({ step, onFirstStep, isWhite, ...content }: Props) {
  const navigation = useNavigation();

  // Going back from the second step shows the first one, so that no input is lost. Once the account exists, the next
  // screen replaces this one.
  usePreventRemove(step === 2, ({ data: { action } }) => {
    if (action.type === 'REPLACE') navigation.dispatch(action);
    else onFirstStep();
  });

  return (
    // The key makes each step start at the top.
    <FormScreen key={step} isWhite={isWhite}>
      <Content step={step} {...content} />
    </FormScreen>
  );
}

/** A component of its own, since `FormScreen` may change the theme. */
function Content({ step, subtitle, notice, children }: Omit<Props, 'onFirstStep' | 'isWhite'>) {
  const text = useText();
  const { accent, quiet, danger } = useTheme();
  const navigation = useNavigation();
  return (
    <>
      <Return onPress={navigation.goBack} style={styles.back}>
        <Text type="lead" weight="700" color={accent} style={styles.step}>
          {step}/2
        </Text>
      </Return>
      <View style={styles.titles}>
        <Text role="heading" type="title">
          {text('register:registerText')}
        </Text>
        {subtitle && <Text color={quiet}>{text(subtitle)}</Text>}
      </View>
      {notice && (
        <Text role="alert" color={danger} style={styles.notice}>
          {text(notice)}
        </Text>
      )}
      {children}
    </>
  );
}

const styles = StyleSheet.create({
  back: { width: wp(344), maxWidth: '100%' },
  step: { marginRight: MIN_TOUCH_SIZE }, // centres the text on the page, despite the chevron
  titles: { alignItems: 'center', gap: space.xs, marginTop: space.s, marginBottom: space.xl },
  notice: { textAlign: 'center', marginBottom: space.l },
});
