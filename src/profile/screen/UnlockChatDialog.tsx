import { StyleSheet, View } from 'react-native';
import { giftTypes, usePersistedList } from '@/core/cache/persistedLists';
import { useBalanceFor } from '@/core/coins/balance';
import { Coin } from '@/core/coins/Coin';
import { isRoyalty } from '@/core/coins/unlockedChats';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import type { GiftType } from '@/core/records/wallet';
import { space, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Button } from '@/core/ui/Button';
import { Dialog } from '@/core/ui/Dialog';
import { Picture } from '@/core/ui/Picture';
import { Text } from '@/core/ui/Text';
import { useInLanguage, useText } from '@/i18n/i18n';
import { UNLOCK_PRICE } from './unlockChat';

type Props = { onClose: () => void; onUnlock: (royalty: GiftType | undefined) => void };

/** Offers to unlock the private conversation with a user who is not a buddy, by sending the gift "Royalty". */
export function UnlockChatDialog({ onClose, onUnlock }: Props) {
  const text = useText();
  const inLanguage = useInLanguage();
  const { quiet } = useTheme();
  const { navigate } = useAppNavigation();
  const balance = useBalanceFor(UNLOCK_PRICE) ?? 0;
  const royalty = usePersistedList(giftTypes).rows.find(isRoyalty);
  const canPay = balance >= UNLOCK_PRICE;
  const closeThen = (action: () => void) => () => {
    onClose();
    action();
  };
  return (
    <Dialog
      open
      onClose={onClose}
      title={text('opinion:sorryYouAreNotFriends')}
      actions={
        <>
          <Button text={text('opinion:cancel')} variant="plain" onPress={onClose} />
          {canPay ? (
            <Button text={text('opinion:Unlock')} ignoresEarlyTaps onPress={closeThen(() => onUnlock(royalty))} />
          ) : (
            <Button text={text('profil:buyCoins')} onPress={closeThen(() => navigate('ProfileBalance'))} />
          )}
        </>
      }
    >
      <View style={styles.gift}>
        {royalty && (
          <Picture uri={royalty.type_recom_logo_url} label="" ratio={1} contentFit="contain" style={styles.logo} />
        )}
        <Text weight="700">Royalty</Text>
      </View>
      <Text>
        {inLanguage(
          'Vous pouvez débloquer la conversation privée avec un',
          'You can unlock the private conversation with a',
        )}{' '}
        <Text weight="700">Royalty</Text> {inLanguage('soit', 'that is')} <Text weight="700">{UNLOCK_PRICE} coins</Text>
        .
      </Text>
      <View accessible style={styles.balance}>
        <Text>{text('profil:balance')}:</Text>
        <Coin size={16} />
        <Text weight="700" color={quiet}>
          {balance}
        </Text>
      </View>
    </Dialog>
  );
}

const styles = StyleSheet.create({
  gift: { alignItems: 'center', gap: space.xs, marginBottom: space.m },
  logo: { width: wp(50), backgroundColor: 'transparent' },
  balance: { flexDirection: 'row', alignItems: 'center', gap: space.xs, marginTop: space.m },
});
