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

/** Saves the file with this address. If the address changes, the new file can be saved before the first has ended. */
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
