import type { Ref } from 'react';
import { StyleSheet, type TextInput, type TextInputProps, View } from 'react-native';
import { space, MIN_TOUCH_SIZE } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { FormTextInput } from '@/core/ui/FormTextInput';
import { IconButton } from '@/core/ui/IconButton';
import { Touch } from '@/core/ui/Touch';
import { useInLanguage } from '@/i18n/i18n';
import type { MediaFile } from '@/platform/mediaFile';
import { Thumbnail } from './Thumbnail';

type Props = Omit<TextInputProps, 'style' | 'children' | 'onPress'> & {
  ref: Ref<TextInput>;
  /** Starts at 1. */
  number: number;
  error?: string;
  media?: MediaFile;
  onPick: () => void;
  onRemoveMedia: () => void;
};

/** The text field of a poll choice, with its optional picture or video. */
export function OpinionVoteRow({ number, media, onPick, onRemoveMedia, ...field }: Props) {
  const inLanguage = useInLanguage();
  const { quiet, danger } = useTheme();
  return (
    <View style={styles.row}>
      <FormTextInput
        {...field}
        isWide
        touched // `error` is set only when it should show
        containerStyle={styles.field}
        textInputViewStyle={styles.frame}
      />
      <Touch
        pressEffect="dim"
        aria-label={
          media
            ? inLanguage(`Remplacer le média du choix ${number}`, `Replace the media of choice ${number}`)
            : inLanguage(`Ajouter un média au choix ${number}`, `Add media to choice ${number}`)
        }
        onPress={onPick}
      >
        <Thumbnail file={media} size={MIN_TOUCH_SIZE} />
      </Touch>
      {media ? (
        <IconButton
          name="x-circle"
          color={danger}
          label={inLanguage(`Retirer le média du choix ${number}`, `Remove the media of choice ${number}`)}
          onPress={onRemoveMedia}
        />
      ) : (
        <IconButton
          name="camera"
          color={quiet}
          label={inLanguage(`Choisir le média du choix ${number}`, `Pick the media of choice ${number}`)}
          onPress={onPick}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'flex-start', gap: space.s },
  field: { flex: 1 },
  frame: { minHeight: MIN_TOUCH_SIZE },
});
