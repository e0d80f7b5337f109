import { createRef, type RefObject, useState } from 'react';
import type { TextInput } from 'react-native';
import { Separator } from '@/core/ui/Separator';
import { useText } from '@/i18n/i18n';
import { handleOpenMediaPicker } from './addMedia';
import { type ChoiceSlot, choiceSlots } from './draft';
import { useDraft, useDraftStore } from './draftStore';
import { OpinionVoteRow } from './OpinionVoteRow';
import { useFieldError } from './useFieldError';

const placeholders = {
  CHOICE_1: 'opinionScreen:choice.first',
  CHOICE_2: 'opinionScreen:choice.second',
  CHOICE_3: 'opinionScreen:choice.third',
  CHOICE_4: 'opinionScreen:choice.four',
  CHOICE_5: 'opinionScreen:choice.fifth',
  CHOICE_6: 'opinionScreen:choice.sixth',
} as const;

type Input = RefObject<TextInput | null>;

/** The fields of the six choices. Switching the poll off hides them and keeps their content. */
export function PollEditor() {
  const isOn = useDraft((draft) => draft.pollEnabled);
  const [wasOn] = useState(isOn);
  const [rows] = useState(() => choiceSlots.map((slot) => ({ slot, input: createRef<TextInput>() })));
  if (!isOn) return null;
  return (
    <>
      <Separator />
      {rows.map(({ slot, input }, index) => (
        <Choice
          key={slot}
          slot={slot}
          number={index + 1}
          input={input}
          next={rows[index + 1]?.input}
          autoFocus={index === 0 && !wasOn} // scrolls to the choices, far below the switch
        />
      ))}
    </>
  );
}

type ChoiceProps = { slot: ChoiceSlot; number: number; input: Input; next?: Input; autoFocus: boolean };

function Choice({ slot, number, input, next, autoFocus }: ChoiceProps) {
  const text = useText();
  const store = useDraftStore();
  const label = useDraft((draft) => draft.choices[slot] ?? '');
  const media = useDraft((draft) => draft.media[slot]);
  const error = useFieldError(slot, input);
  return (
    <OpinionVoteRow
      ref={input}
      number={number}
      autoFocus={autoFocus}
      placeholder={text(placeholders[slot])}
      value={label}
      onChangeText={(typed) => store.dispatch({ type: 'choice', slot, text: typed })}
      returnKeyType={next ? 'next' : 'done'}
      submitBehavior={next ? 'submit' : 'blurAndSubmit'}
      onSubmitEditing={() => next?.current?.focus()}
      error={error}
      media={media}
      onPick={() => void handleOpenMediaPicker(store, 'all', slot)}
      onRemoveMedia={() => store.dispatch({ type: 'removeMedia', slot })}
    />
  );
}
