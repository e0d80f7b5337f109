import { Image } from 'expo-image';
import { StyleSheet } from 'react-native';
import { badgeFamilies } from '@/core/people/badges';
import type { BadgeFamily } from '@/core/records/profile';
import { wp } from '@/core/theme/size';
import { Dropdown } from '@/core/ui/Dropdown';
import { useInLanguage, useText } from '@/i18n/i18n';

type Props = { family: BadgeFamily; setFamily: (family: BadgeFamily) => void };

export function DropDownFamily({ family, setFamily }: Props) {
  const text = useText();
  const inLanguage = useInLanguage();
  return (
    <Dropdown
      label={inLanguage('Catégorie de badge', 'Badge category')}
      choices={badgeFamilies.map(({ field, label, picture }) => ({
        value: field,
        label: text(label),
        before: <FamilyPicture picture={picture} />,
      }))}
      value={family}
      onChange={setFamily}
      hidesSelected
    />
  );
}

export function FamilyPicture({ picture }: { picture: number }) {
  return <Image source={picture} contentFit="contain" accessibilityLabel="" style={styles.picture} />;
}

const styles = StyleSheet.create({ picture: { width: wp(20), height: wp(20) } });
