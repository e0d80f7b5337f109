import { useState } from 'react';
import { ActivityIndicator, StyleSheet } from 'react-native';
import { useInLanguage } from '@/i18n/i18n';
import { Icon } from '../ui/Icon';
import { Touch } from '../ui/Touch';

type Props = {
  uri: string;
  /** Saves the file and shows the result to the user. */
  onDownload: (uri: string) => Promise<void>;
  size: number;
  color: string;
};

/** Busy while its own file is being saved. If the file changes, the button can save the new one meanwhile. */
export function DownloadButton({ uri, onDownload, size, color }: Props) {
  const inLanguage = useInLanguage();
  const [saving, setSaving] = useState<string[]>([]);
  const isBusy = saving.includes(uri);

  const download = () => {
    setSaving([...saving, uri]);
    void onDownload(uri).finally(() => setSaving((all) => all.filter((other) => other !== uri)));
  };

  return (
    <Touch aria-label={inLanguage('Télécharger', 'Download')} busy={isBusy} onPress={download} style={styles.button}>
      {isBusy ? <ActivityIndicator aria-hidden color={color} /> : <Icon name="download" size={size} color={color} />}
    </Touch>
  );
}

const styles = StyleSheet.create({ button: { alignItems: 'center', justifyContent: 'center' } });
