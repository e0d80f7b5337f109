import { useQuery } from '@tanstack/react-query';
import { useEffect, useEffectEvent } from 'react';
import { myAgoras } from '@/core/cache/myAgoras';
import type { AgoraRecord } from '@/core/records/agoras';
import { Dropdown } from '@/core/ui/Dropdown';
import { useInLanguage } from '@/i18n/i18n';

export type AgoraChoice = Pick<AgoraRecord, 'ago_id' | 'ago_title' | 'ago_private'>;

type Props = {
  value: AgoraChoice | null;
  /** Also called without a press, with the first agora, while there is no value. */
  onChange: (agora: AgoraChoice) => void;
  disabled?: boolean;
};

/** Chooses one of the user's agoras. A list that arrives later never replaces a choice. */
export function DropdownAgoras({ value, onChange, disabled }: Props) {
  const inLanguage = useInLanguage();
  const agoras = useQuery(myAgoras).data?.agoras ?? [];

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
      disabled={disabled}
    />
  );
}
