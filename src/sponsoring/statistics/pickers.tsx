/*
 * Two dropdowns that hold no state: the section that uses them passes the value and the handler.
 * They supply the label and the translated choices, and spread the caller's props last.
 */
import type { AudienceType, Periodicity } from '@/core/records/sponsoring';
import { MIN_TOUCH_SIZE } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import type { DropdownProps } from '@/core/ui/DropdownList';
import { Icon } from '@/core/ui/Icon';
import { useInLanguage, useText } from '@/i18n/i18n';
import { LabelledDropdown } from '../LabelledDropdown';
import { periodeList } from './periodeList';

type Props<Value> = Pick<DropdownProps<Value>, 'value' | 'onChange' | 'style'>;

/**
 * `withClock` is taken out here so that it is not passed on to the dropdown.
 */
export function PeriodPicker({ withClock, ...props }: Props<Periodicity> & { withClock?: boolean }) {
  const text = useText();
  const inLanguage = useInLanguage();
  const { quiet } = useTheme();
  // `Object.entries` keeps the order of `periodeList` but types the keys as plain strings, hence
  // the cast.
  const choices = Object.entries(periodeList).map(([value, { label_fr, label_en }]) => ({
    value: value as Periodicity,
    label: inLanguage(label_fr, label_en),
    before: withClock && <Icon name="clock" size={16} color={quiet} />,
  }));
  // The list may be as high as all its choices at the minimum touch size, so five periods get five
  // rows.
  return (
    <LabelledDropdown
      label={text('profilParam:period')}
      choices={choices}
      maxHeight={choices.length * MIN_TOUCH_SIZE}
      {...props}
    />
  );
}

/**
 * The type argument limits the choices to the values that the audience request accepts.
 */
export function AudiencePicker(props: Props<AudienceType>) {
  const text = useText();
  const inLanguage = useInLanguage();
  return (
    <LabelledDropdown<AudienceType>
      label={text('profilParam:audience')}
      choices={[
        { value: 'all', label: inLanguage('Tous', 'All') },
        { value: 'fans', label: 'Fans' },
        { value: 'buddies', label: inLanguage('Potes', 'Buddies') },
      ]}
      {...props}
    />
  );
}
