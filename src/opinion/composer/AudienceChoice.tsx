import { useQuery } from '@tanstack/react-query';
import { StyleSheet, View } from 'react-native';
import { myAgoras } from '@/core/cache/myAgoras';
import { space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { type Glyph, Icon } from '@/core/ui/Icon';
import { icons } from '@/core/ui/icons';
import { RadioButton } from '@/core/ui/RadioButton';
import { TouchArea } from '@/core/ui/TouchArea';
import { useText } from '@/i18n/i18n';
import type { AudienceOption, ChosenAgora } from './draft';
import { useDraft, useDraftStore } from './draftStore';
import { DropdownAgoras } from './pickers/DropdownAgoras';

/** The selected agora with its current title. Before the user selects one, the first agora. */
export function useSelectedAgora(): ChosenAgora | undefined {
  const selected = useDraft((draft) => draft.selectedAgora);
  const agoras = useQuery(myAgoras).data?.agoras ?? [];
  return agoras.find(({ ago_id }) => ago_id === selected?.ago_id) ?? selected ?? agoras[0];
}

/** Lets the user choose who may see the opinion. */
export function AudienceChoice() {
  const text = useText();
  const { dispatch } = useDraftStore();
  const agora = useSelectedAgora();
  const hasNoAgoras = useQuery(myAgoras).data?.agoras.length === 0;
  const isForAgora = useDraft((draft) => draft.audienceChoice === 'Agora');
  return (
    <View role="radiogroup" aria-label={text('opinionScreen:privacy')}>
      <View style={styles.row}>
        <Option option="Public" label={text('opinionScreen:public')} />
        <Option option="Private" label={text('opinionScreen:private')} />
      </View>
      {!hasNoAgoras && (
        <View style={styles.row}>
          <Option option="Agora" label="Agora" agora={agora} disabled={!agora} />
          <View style={styles.picker}>
            <DropdownAgoras
              value={agora}
              onChange={(chosen) => dispatch({ type: 'audience', option: 'Agora', agora: chosen })}
              disabled={!isForAgora} // otherwise a public opinion would seem to be for this agora
            />
          </View>
        </View>
      )}
    </View>
  );
}

const optionIcons: Record<AudienceOption, Glyph> = {
  Public: { name: 'globe' },
  Private: { name: 'users' },
  Agora: icons.agora,
};

type OptionProps = { option: AudienceOption; label: string; agora?: ChosenAgora; disabled?: boolean };

function Option({ option, label, agora, disabled }: OptionProps) {
  const { quiet } = useTheme();
  const { dispatch } = useDraftStore();
  const isChosen = useDraft((draft) => draft.audienceChoice === option);
  const choose = () => dispatch({ type: 'audience', option, agora });
  return (
    <TouchArea disabled={disabled} onPress={choose} style={styles.option}>
      <RadioButton text={label} radioSelected={isChosen} disabled={disabled} onChange={choose} />
      <Icon {...optionIcons[option]} size={16} color={quiet} />
    </TouchArea>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', columnGap: space.l },
  option: { minWidth: '35%', flexDirection: 'row', alignItems: 'center', gap: space.s },
  picker: { flex: 1 },
});
