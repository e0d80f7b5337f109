import { TextInput, View } from 'react-native';
import { MAX_CHOICES } from '@/core/reactions/vote';
import { useTheme } from '@/core/theme/theme';
import { inputTextStyle } from '@/core/ui/FormTextInput';
import { IconButton } from '@/core/ui/IconButton';
import { useInLanguage, useText } from '@/i18n/i18n';
import { styles } from './styles';

const MIN_CHOICES = 2;

type Props = { choices: string[]; onChange: (choices: string[]) => void };

export function CommentInputOptions({ choices, onChange }: Props) {
  const theme = useTheme();
  const t = useText();
  const inLanguage = useInLanguage();
  return choices.map((choice, index) => {
    const label = `${t('comment:enterOption')} ${index + 1}...`;
    return (
      <View key={index} style={styles.centredRow}>
        <TextInput
          value={choice}
          aria-label={label}
          placeholder={label}
          placeholderTextColor={theme.quiet}
          onChangeText={(text) => onChange(choices.map((other, position) => (position === index ? text : other)))}
          style={[
            inputTextStyle,
            styles.wide,
            styles.box,
            { backgroundColor: theme.fill, color: theme.colors.primaryTextColor },
          ]}
        />
        {/* The last row has the "add" button, so the button that removes the last choice is on the first row. */}
        <View style={styles.slot}>
          {index === 0 && choices.length > MIN_CHOICES && (
            <IconButton
              name="x-circle"
              color={theme.danger}
              label={inLanguage('Retirer le dernier choix', 'Remove the last choice')}
              onPress={() => onChange(choices.slice(0, -1))}
            />
          )}
          {index === choices.length - 1 && choices.length < MAX_CHOICES && (
            <IconButton
              name="plus-circle"
              color={theme.accent}
              label={inLanguage('Ajouter un choix', 'Add a choice')}
              onPress={() => onChange([...choices, ''])}
            />
          )}
        </View>
      </View>
    );
  });
}
