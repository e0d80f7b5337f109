/*
 * Draws a development page for things that lie over other content: confirmation, dialog, sheets,
 * menus and banners. The samples in the first section get `open` and `close` from an OpenButton
 * and stay mounted while closed, so visibility depends on the prop alone. Their actions change no
 * data: most just call `close`, and the menu entries do nothing. Texts go through useInLanguage,
 * French first and English second, so the same samples can be checked in both languages.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Button } from '@/core/ui/Button';
import { Delete } from '@/core/ui/Delete';
import { Dialog } from '@/core/ui/Dialog';
import { FormTextInput } from '@/core/ui/FormTextInput';
import { MenuButton } from '@/core/ui/MenuButton';
import { MenuItem } from '@/core/ui/MenuItem';
import { Separator } from '@/core/ui/Separator';
import { Sheet } from '@/core/ui/Sheet';
import { SheetList } from '@/core/ui/SheetList';
import { showBanner } from '@/core/ui/showBanner';
import { useInLanguage } from '@/i18n/i18n';
import { OpenButton } from './OpenButton';
import { Section } from './Section';
import { ToastError } from './unused/ToastError';
import { ToastWarning } from './unused/ToastWarning';

/**
 * Sixty entries, numbered 1 to 60 because the index starts at 0, give the sheet a list long enough
 * to scroll within its height of 0.7. The number also makes each name unique, which matters since
 * the list uses the name itself as key.
 */
const names = Array.from({ length: 60 }, (_, index) => `Kouadio N’Guessan ${index + 1}`);

/**
 * Besides plain opening and closing, the samples cover special cases. Delete calls `done` two
 * seconds after the confirmation, which leaves time to see how it looks while an action is
 * running. The sheets hold menu entries, a text field and a long list in turn, since a keyboard or
 * scrolling puts other demands on a sheet than a few fixed rows. The banners compare the default
 * body with two others, and one of them sets its own duration.
 */
export function Overlays() {
  const inLanguage = useInLanguage();
  const { accent } = useTheme();
  // Kept by the page and not by the sheet, so a typed text is still there when the sheet is opened
  // again. The send button just closes the sheet and neither sends nor clears it.
  const [report, setReport] = useState('');
  // Serves as the title of Delete and as the message of the three banners. The French text has a
  // no-break space before its question mark, so that the mark can't wrap onto a line of its own.
  const question = inLanguage('Voulez-vous supprimer cette opinion\u00a0?', 'Do you want to delete this opinion?');
  // The menu entries need an onPress, but this page has nothing for them to act on.
  const nothing = () => {};

  return (
    <>
      <Section title="Delete, Dialog, Sheet">
        <View style={styles.row}>
          <OpenButton title="Delete">
            {(open, close) => (
              <Delete
                title={question}
                deleteModal={open}
                setDeleteModal={close}
                onConfirm={(done) => setTimeout(done, 2000)}
              />
            )}
          </OpenButton>
          <OpenButton title="Dialog">
            {(open, close) => (
              <Dialog withoutPadding open={open} onClose={close} title={inLanguage('Votre opinion', 'Your opinion')}>
                <MenuItem icon={{ name: 'edit-2' }} text={inLanguage('Modifier', 'Edit')} onPress={close} />
                <MenuItem
                  icon={{ name: 'trash' }}
                  text={inLanguage('Supprimer', 'Delete')}
                  onPress={close}
                  isDestructive
                />
              </Dialog>
            )}
          </OpenButton>
          <OpenButton title="Sheet">
            {(open, close) => (
              <Sheet open={open} onClose={close} title={inLanguage('Partage avec', 'Share with')}>
                <MenuItem
                  text={inLanguage('Publier opinion', 'Publish opinion')}
                  icon={{ set: 'MaterialIcons', name: 'add-box' }}
                  iconColor={accent}
                  isIconLast
                  onPress={close}
                />
                <Separator />
                <MenuItem
                  text="One-to-One"
                  icon={{ set: 'Ionicons', name: 'chatbubbles-sharp' }}
                  iconColor={accent}
                  isIconLast
                  onPress={close}
                />
              </Sheet>
            )}
          </OpenButton>
          <OpenButton title="Sheet with a field">
            {(open, close) => (
              <Sheet open={open} onClose={close} title={inLanguage('Signaler un problème', 'Report a problem')}>
                <FormTextInput
                  value={report}
                  onChangeText={setReport}
                  placeholder={inLanguage('Que s’est-il passé ?', 'What happened?')}
                />
                <Button text={inLanguage('Envoyer', 'Send')} onPress={close} style={styles.centred} />
              </Sheet>
            )}
          </OpenButton>
          <OpenButton title="Sheet with a list">
            {(open, close) => (
              <Sheet open={open} onClose={close} title={inLanguage('Faire suivre à', 'Forward to')} height={0.7}>
                <SheetList
                  data={names}
                  keyExtractor={(name) => name}
                  renderItem={({ item }) => <MenuItem text={item} icon={{ name: 'user' }} onPress={close} />}
                />
              </Sheet>
            )}
          </OpenButton>
        </View>
      </Section>
      <Section title="MenuButton">
        <View style={styles.ends}>
          <MenuButton label="Menu" items={[{ text: inLanguage('Bloquer', 'Block'), onPress: nothing }]} />
          <MenuButton
            label="Menu"
            icon={{ name: 'menu' }}
            color={accent}
            items={[
              { text: inLanguage('Copier', 'Copy'), icon: { name: 'copy' }, onPress: nothing },
              {
                text: inLanguage('Supprimer', 'Delete'),
                icon: { name: 'trash' },
                onPress: nothing,
                isDestructive: true,
              },
            ]}
          />
        </View>
      </Section>
      <Section title="showBanner">
        <View style={styles.row}>
          <Button text="Success" onPress={() => showBanner(inLanguage('Profil', 'Profile'), question)} />
          <Button text="Warning" onPress={() => showBanner('Attention', question, { Body: ToastWarning })} />
          <Button text="Error" onPress={() => showBanner('Oops', question, { Body: ToastError, durationMs: 3000 })} />
        </View>
      </Section>
    </>
  );
}

/**
 * `ends` pushes the two menu buttons to opposite edges, so that a menu can be checked at the left
 * and at the right of the page.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: space.s },
  ends: { flexDirection: 'row', justifyContent: 'space-between' },
  centred: { alignSelf: 'center' },
});
