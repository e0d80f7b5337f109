import { useEffect, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useInLanguage } from '@/i18n/i18n';
import { radius, space, MIN_TOUCH_SIZE } from '../theme/size';
import { useTheme } from '../theme/theme';
import { IconButton } from '../ui/IconButton';
import { Spinner } from '../ui/Spinner';
import { Text } from '../ui/Text';
import { type FormId, type PendingFile, removePendingFile, useArrivingFiles } from './pendingFiles';

/** Most files arrive sooner. Their row would be visible only for a moment. */
const SHOWN_AFTER_MS = 300;

/** Lists the files that the user has chosen for a form, but that haven't arrived from another app or a cloud yet. */
export function ArrivingFiles({ form, style }: { form: FormId; style?: StyleProp<ViewStyle> }) {
  return useArrivingFiles(form).map((file) => <Row key={file.id} file={file} style={style} />);
}

function Row({ file, style }: { file: PendingFile; style?: StyleProp<ViewStyle> }) {
  const inLanguage = useInLanguage();
  const { fill, quiet, danger } = useTheme();
  const [isShown, setShown] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setShown(true), SHOWN_AFTER_MS);
    return () => clearTimeout(timer);
  }, []);
  if (!isShown) return null;

  const label = file.name
    ? inLanguage(`Réception : ${file.name}`, `Receiving ${file.name}`)
    : inLanguage('Réception du fichier', 'Receiving the file');
  const name = file.name ?? inLanguage('le fichier', 'the file');
  return (
    <View style={[styles.row, { backgroundColor: fill }, style]}>
      <Spinner size="small" label={label} />
      <Text type="note" color={quiet} numberOfLines={1} style={styles.label}>
        {label}
      </Text>
      <IconButton
        name="x-circle"
        size={18}
        color={danger}
        label={inLanguage(`Retirer ${name}`, `Remove ${name}`)}
        onPress={() => removePendingFile(file)}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    minHeight: MIN_TOUCH_SIZE,
    paddingLeft: space.m,
    borderRadius: radius.card,
  },
  label: { flex: 1 },
});
