import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { radius, space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Button } from '@/core/ui/Button';
import { RadioCircle } from '@/core/ui/RadioButton';
import { Screen } from '@/core/ui/Screen';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';
import { useText } from '@/i18n/i18n';
import { Block, Intro, layout } from '../layout';
import { type AccountClosure, accountClosures } from './accountClosures';

export function ProfilDeletionType() {
  const text = useText();
  const { navigate } = useAppNavigation();
  const [typeSelected, select] = useState<0 | 1>(0); // the index in `accountClosures`
  const title = text('profilParam:DesactivationAndDeletion');
  return (
    <Screen title={title} scroll style={layout.page}>
      <Intro
        title={text('profilParam:DesactivationAndDeletionYourVokariAccount')}
        text={text('profilParam:IfYouWantToTakeaBreakFromVokari')}
      />
      <Block>
        <View role="radiogroup" aria-label={title} style={styles.tiles}>
          <Tile closure={accountClosures[0]} isChosen={typeSelected === 0} onPress={() => select(0)} />
          <Tile closure={accountClosures[1]} isChosen={typeSelected === 1} onPress={() => select(1)} />
        </View>
        <Button
          text={text(accountClosures[typeSelected].continueButton)}
          onPress={() => navigate('ProfilAccountDelete', { typeSelected })}
          style={[layout.wide, layout.last]}
        />
      </Block>
    </Screen>
  );
}

function Tile({ closure, isChosen, onPress }: { closure: AccountClosure; isChosen: boolean; onPress: () => void }) {
  const text = useText();
  const { accent, line, quiet } = useTheme();
  return (
    <Touch
      pressEffect="highlight"
      role="radio"
      aria-checked={isChosen}
      onPress={onPress}
      style={[styles.tile, { borderColor: isChosen ? accent : line }]}
    >
      <RadioCircle isSelected={isChosen} />
      <View style={styles.texts}>
        <Text type="item" weight="700">
          {text(closure.choice)}
        </Text>
        <Text color={quiet}>{text(closure.choiceDetails)}</Text>
      </View>
    </Touch>
  );
}

const styles = StyleSheet.create({
  tiles: { gap: space.m },
  tile: { flexDirection: 'row', gap: space.m, padding: space.l, borderWidth: 1, borderRadius: radius.card },
  texts: { flex: 1, gap: space.xs },
});
