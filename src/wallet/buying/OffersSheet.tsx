import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Coin } from '@/core/coins/Coin';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import type { TransactionMethod } from '@/core/records/wallet';
import { radius, space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { EmptyState } from '@/core/ui/EmptyState';
import { Icon } from '@/core/ui/Icon';
import { Sheet } from '@/core/ui/Sheet';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';
import { useInLanguage, useText } from '@/i18n/i18n';
import { MethodLogo } from '../MethodLogo';
import { type CoinOffer, coinOffers, paymentMethods } from './offers';

type Props = { open: boolean; onClose: () => void; offers?: CoinOffer[] };

/** The user chooses a number of coins and a payment method, which opens the summary. */
export function OffersSheet({ open, onClose, offers = coinOffers() }: Props) {
  const text = useText();
  const inLanguage = useInLanguage();
  const { push } = useAppNavigation();
  const methods = paymentMethods();
  const [chosen, setChosen] = useState(offers[0]);

  return (
    <Sheet open={open} onClose={onClose} title={text('profil:buyCoins')}>
      {chosen && methods.length > 0 ? (
        <>
          <View role="radiogroup" aria-label="Coins" style={styles.offers}>
            {offers.map((offer) => (
              <OfferTile
                key={offer.price_id}
                offer={offer}
                isChosen={offer.price_id === chosen.price_id}
                onPress={() => setChosen(offer)}
              />
            ))}
          </View>
          <Text role="heading" weight="700" style={styles.heading}>
            {text('profil:methodOfPayment')}
          </Text>
          {methods.map((method) => (
            <MethodRow
              key={method.method_id}
              method={method}
              onPress={() => {
                onClose();
                // `push`, not `navigate`: that could return to the summary of an earlier top-up.
                push('BuyCoins', { ...chosen, transaction_type: 'Reload', payment_method: method });
              }}
            />
          ))}
        </>
      ) : (
        <EmptyState
          icon={{ set: 'Ionicons', name: 'wallet-outline' }}
          text={inLanguage('Aucune offre de coins pour le moment.', 'No coins are on offer for now.')}
          style={styles.empty}
        />
      )}
    </Sheet>
  );
}

function OfferTile({ offer, isChosen, onPress }: { offer: CoinOffer; isChosen: boolean; onPress: () => void }) {
  const { accent, line, fill, quiet } = useTheme();
  return (
    <Touch
      role="radio"
      aria-checked={isChosen}
      onPress={onPress}
      style={[styles.offer, isChosen ? { borderColor: accent, backgroundColor: fill } : { borderColor: line }]}
    >
      <Coin size={24} />
      <View style={styles.text}>
        <Text type="label" weight="700">{`${offer.coins} coins`}</Text>
        <Text type="note" color={quiet}>{`$${offer.amount}`}</Text>
      </View>
      {isChosen && <Icon name="check" size={16} color={accent} style={styles.tick} />}
    </Touch>
  );
}

function MethodRow({ method, onPress }: { method: TransactionMethod; onPress: () => void }) {
  const { quiet } = useTheme();
  return (
    <Touch pressEffect="highlight" onPress={onPress} style={styles.method}>
      <MethodLogo method={method} size={32} />
      <Text type="item" weight="500" style={styles.text}>
        {method.method_name}
      </Text>
      <Icon name="chevron-right" size={22} color={quiet} />
    </Touch>
  );
}

const styles = StyleSheet.create({
  offers: { flexDirection: 'row', flexWrap: 'wrap', gap: space.s, paddingHorizontal: space.overlayEdge },
  offer: {
    flexBasis: '40%',
    flexGrow: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    padding: space.m,
    borderWidth: 1,
    borderRadius: radius.card,
  },
  tick: { position: 'absolute', right: space.s, bottom: space.s },
  text: { flex: 1 },
  heading: { paddingHorizontal: space.overlayEdge, paddingTop: space.xl, paddingBottom: space.s },
  method: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    paddingHorizontal: space.overlayEdge,
    paddingVertical: space.s,
  },
  empty: { flex: 0, flexBasis: 'auto' },
});
