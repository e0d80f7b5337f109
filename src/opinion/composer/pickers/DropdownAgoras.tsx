import { useEffect, useEffectEvent } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { call } from '@/core/api/call';
import { rowsOf } from '@/core/api/checks';
import { retry } from '@/core/api/retry';
import type { AgoraRecord, AgorasAnswer } from '@/core/records/agoras';
import { storage } from '@/core/storage/storage';
import { useStored } from '@/core/storage/useStored';
import { Dropdown } from '@/core/ui/Dropdown';
import { useInLanguage } from '@/i18n/i18n';

export type AgoraChoice = Pick<AgoraRecord, 'ago_id' | 'ago_title' | 'ago_private'>;

type Props = {
  value: AgoraChoice | null;
  /** Also called without a press, with the first agora, while there is no value. */
  onChange: (agora: AgoraChoice) => void;
  style?: StyleProp<ViewStyle>;
};

async function refreshAgoras(signal: AbortSignal) {
  const { agoras } = await call<AgorasAnswer>('api/agoras', { signal });
  storage.agoras.set(rowsOf(agoras));
}

/** Chooses one of the user's agoras. A list that arrives later never replaces a choice. */
export function DropdownAgoras({ value, onChange, style }: Props) {
  const inLanguage = useInLanguage();
  const agoras = useStored(storage.agoras) ?? [];

  useEffect(() => {
    const shown = new AbortController();
    // Without an answer the stored list stays in use.
    retry(() => refreshAgoras(shown.signal), { signal: shown.signal }).catch(() => {});
    return () => shown.abort();
  }, []);

  const proposed = value ? undefined : agoras[0];
  const propose = useEffectEvent(onChange);
  useEffect(() => {
    if (proposed) propose(proposed);
  }, [proposed]);

  return (
    <Dropdown
      label="Agora"
      placeholder={inLanguage('Selectionnez...', 'Select...')}
      choices={agoras.map(({ ago_id, ago_title }) => ({ value: ago_id, label: ago_title }))}
      value={value?.ago_id}
      text={value?.ago_title || undefined}
      onChange={(id) => onChange(agoras.find(({ ago_id }) => ago_id === id)!)}
      maxHeight={300}
      style={style}
    />
  );
}
