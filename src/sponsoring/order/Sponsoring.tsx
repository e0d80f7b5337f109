/*
 * Collects an order in one state object and passes its price-relevant part to the confirmation
 * sheet. The pickers read the whole order but report only the fields they change, which `change`
 * merges into the state. The continue button only opens the sheet; nothing is sent until the sheet
 * calls `confirm`, which passes the complete order to `sponsoring`. The form's values belong to
 * this screen, whereas the flag for an order in progress is shared, so it outlives the screen.
 */
import { type RouteProp, useNavigation, useRoute } from '@react-navigation/native';
import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Coin } from '@/core/coins/Coin';
import type { RouteParams } from '@/core/navigation/routes';
import { badgeFamilies } from '@/core/people/badges';
import { radius, space, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Button } from '@/core/ui/Button';
import { IconButton } from '@/core/ui/IconButton';
import { DropDownCountry } from '@/core/ui/pickers/DropDownCountry';
import { Screen } from '@/core/ui/Screen';
import { Separator } from '@/core/ui/Separator';
import { Text } from '@/core/ui/Text';
import { useInLanguage, useText } from '@/i18n/i18n';
import { ActionSheetConfirmSponsoring } from './ActionSheetConfirmSponsoring';
import { defaultOrder, type Order, priceOf, VIEWS_PER_LOT } from './order';
import { DropDownAge, DropDownBadge, DropDownGender, type PickerProps } from './pickers';
import { sponsoring, useIsOrdering } from './placeOrder';

/** The author buys views for an opinion, and chooses the audience. */
export function Sponsoring() {
  const text = useText();
  const navigation = useNavigation();
  const { sond_id } = useRoute<RouteProp<RouteParams, 'Sponsoring'>>().params;
  // The initial value is the shared `defaultOrder` object itself, so the state must be replaced by
  // copies and not changed in place.
  const [order, setOrder] = useState(defaultOrder);
  const [isConfirming, setConfirming] = useState(false);
  // The flag holds no opinion id: an order for another opinion disables the continue button too.
  const isOrdering = useIsOrdering();

  // Merging into `before` instead of this render's `order` keeps both changes if two arrive before
  // the next render. The merge is shallow: a field passed as undefined clears the old value, which
  // is how the gender filter is removed, and `badges` has to be passed complete.
  const change = (fields: Partial<Order>) => setOrder((before) => ({ ...before, ...fields }));
  // `sponsoring` shows the success or failure message itself, so only the navigation is left to do
  // here. After a failure the screen stays open with the same order, and the user can try again.
  const confirm = async () => {
    // This is the order of the render in which the user confirmed. Later changes to the form don't
    // reach the request.
    const hasSucceeded = await sponsoring(sond_id, order);
    if (hasSucceeded && navigation.isFocused()) navigation.goBack(); // the user may have left the screen already
  };

  return (
    <Screen scroll title={text('opinion:sponsor')}>
      <View style={styles.form}>
        <Text role="heading" type="heading" style={styles.centred}>
          {text('opinion:defineYourAudience')}
        </Text>
        <Criterion title={text('opinion:numberOfTargetPeople')}>
          <ViewsPicker order={order} change={change} />
          <Separator />
        </Criterion>
        <Criterion title="Age">
          <DropDownAge order={order} change={change} />
        </Criterion>
        <Criterion title={text('opinion:gender')}>
          <DropDownGender order={order} change={change} />
        </Criterion>
        <Criterion title={text('opinion:country')}>
          <DropDownCountry
            purpose="sponsoring"
            countries={order.countries}
            setCountries={(countries) => change({ countries })}
          />
        </Criterion>
        <Criterion title="Badge">
          {badgeFamilies.map((family) => (
            <DropDownBadge key={family.field} family={family} order={order} change={change} />
          ))}
        </Criterion>
        <Button
          text={text('opinion:continue')}
          disabled={isOrdering}
          onPress={() => setConfirming(true)}
          style={styles.button}
        />
      </View>
      <ActionSheetConfirmSponsoring
        open={isConfirming}
        onClose={() => setConfirming(false)}
        sond_id={sond_id}
        views={order.views}
        confirm={confirm}
      />
    </Screen>
  );
}

function Criterion({ title, children }: { title: string; children: ReactNode }) {
  return (
    <View style={styles.criterion}>
      <Text role="heading" weight="700">
        {title}
      </Text>
      {children}
    </View>
  );
}

/**
 * Moves the number of views by whole lots. The minus button is disabled at one lot, so starting
 * from 1000 the number goes 1000, 2000, 3000 and never falls below 1000. There is no upper limit
 * here. Number and price are one accessible element, so a screen reader announces them together
 * after a change.
 */
function ViewsPicker({ order: { views }, change }: PickerProps) {
  const text = useText();
  const inLanguage = useInLanguage();
  const { fill } = useTheme();
  const buttonStyle = [styles.stepButton, { backgroundColor: fill }];
  return (
    <View style={styles.views}>
      <IconButton
        name="minus"
        size={18}
        label={inLanguage(`${VIEWS_PER_LOT} vues de moins`, `${VIEWS_PER_LOT} views fewer`)}
        disabled={views <= VIEWS_PER_LOT}
        onPress={() => change({ views: views - VIEWS_PER_LOT })}
        style={buttonStyle}
      />
      <View accessible aria-live="polite" style={styles.amount}>
        <Text type="title" style={styles.count}>{`${views} ${text('opinion:views')}`}</Text>
        <View style={styles.price}>
          <Coin />
          <Text weight="700">{`${priceOf(views)} coins`}</Text>
        </View>
      </View>
      <IconButton
        name="plus"
        size={18}
        label={inLanguage(`${VIEWS_PER_LOT} vues de plus`, `${VIEWS_PER_LOT} views more`)}
        onPress={() => change({ views: views + VIEWS_PER_LOT })}
        style={buttonStyle}
      />
    </View>
  );
}

/**
 * With `tabular-nums` all digits are equally wide, which keeps the count steady while it changes.
 */
const styles = StyleSheet.create({
  form: { paddingHorizontal: space.screenEdge, paddingVertical: space.l, gap: space.l },
  centred: { textAlign: 'center' },
  criterion: { gap: space.s },
  views: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: wp(20), paddingVertical: space.s },
  stepButton: { borderRadius: radius.round },
  amount: { flex: 1, alignItems: 'center', gap: space.xs },
  count: { textAlign: 'center', fontVariant: ['tabular-nums'] },
  price: { flexDirection: 'row', alignItems: 'center', gap: space.xs },
  button: { width: '100%' },
});
