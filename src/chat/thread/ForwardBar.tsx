import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { space } from '@/core/theme/size';
import { onBack } from '@/core/ui/onBack';
import { Text } from '@/core/ui/Text';
import { useInLanguage } from '@/i18n/i18n';
import { ActionSheetForward } from '../ActionSheetForward';
import { fetchMessages } from '../messages/loading';
import type { Thread } from '../messages/Thread';
import { RoundButton } from './composer/RoundButton';
import type { Forwarding } from './forwarding';

/** Replaces the composer while the user selects messages to forward. */
export function ForwardBar({ thread, forwarding }: { thread: Thread; forwarding: Forwarding }) {
  const inLanguage = useInLanguage();
  const [isOpen, setOpen] = useState(false);
  const sent = useStore(thread.store, (state) => state.sent);
  const selected = (useStore(forwarding.store) ?? []).filter((id) => sent.some(({ _id }) => _id === id));

  useFocusEffect(useCallback(() => onBack(forwarding.end), [forwarding]));

  return (
    <View style={styles.row}>
      <Text type="item" weight="500" style={styles.count}>
        {selected.length}{' '}
        {selected.length < 2
          ? inLanguage('message sélectionné', 'selected message')
          : inLanguage('messages sélectionnés', 'selected messages')}
      </Text>
      <RoundButton
        name="corner-up-right"
        label={inLanguage('Transférer', 'Forward')}
        disabled={selected.length === 0}
        onPress={() => setOpen(true)}
      />
      <ActionSheetForward
        open={isOpen}
        onClose={() => setOpen(false)}
        forwardMessages={selected}
        onRefresh={() => void fetchMessages(thread)}
        onForwarded={forwarding.end}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', padding: space.xs, paddingLeft: space.screenEdge },
  count: { flex: 1 },
});
