import { type ReactNode, type RefObject, useState } from 'react';
import { Keyboard, StyleSheet, type TextInput, View } from 'react-native';
import { TopControls } from '@/core/media/TopControls';
import { storage } from '@/core/storage/storage';
import { useStored } from '@/core/storage/useStored';
import { color } from '@/core/theme/color';
import { IconButton } from '@/core/ui/IconButton';
import { useKeyboardHeight } from '@/core/ui/keyboard';
import { useInLanguage } from '@/i18n/i18n';
import { ActionSheetPrivacy } from './ActionSheetPrivacy';

type Props = {
  /** The text field that the keyboard button focuses. */
  field: RefObject<TextInput | null>;
  onClose: () => void;
  /** Shown at the right end. */
  children?: ReactNode;
};

/** The top bar of both story editors: the buttons to close, to choose the audience, and to toggle the keyboard. */
export function EditorControls({ field, onClose, children }: Props) {
  const inLanguage = useInLanguage();
  const isPrivate = useStored(storage.privacyStory) ?? false;
  const isKeyboardUp = useKeyboardHeight() > 0;
  const [isChoosing, setChoosing] = useState(false);

  const onToggleKeyboard = () => (isKeyboardUp ? Keyboard.dismiss() : field.current?.focus());
  return (
    <TopControls>
      <IconButton
        set="Ionicons"
        name="close"
        size={32}
        color={color.white}
        label={inLanguage('Fermer', 'Close')}
        onPress={onClose}
      />
      <View style={styles.right}>
        <IconButton
          name={isPrivate ? 'users' : 'globe'}
          color={color.white}
          label={
            isPrivate
              ? inLanguage('Confidentialité : Privée', 'Confidentiality: Private')
              : inLanguage('Confidentialité : Publique', 'Confidentiality: Public')
          }
          onPress={() => setChoosing(true)}
        />
        <IconButton
          set="MaterialIcons"
          name="keyboard"
          size={28}
          color={color.white}
          label={inLanguage('Clavier', 'Keyboard')}
          onPress={onToggleKeyboard}
        />
        {children}
      </View>
      <ActionSheetPrivacy open={isChoosing} onClose={() => setChoosing(false)} />
    </TopControls>
  );
}

const styles = StyleSheet.create({ right: { flexDirection: 'row', alignItems: 'center' } });
