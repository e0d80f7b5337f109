import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { color } from '@/core/theme/color';
import { radius, space, wp } from '@/core/theme/size';
import { Icon } from '@/core/ui/Icon';
import { showDefaultFailure } from '@/core/ui/showFailure';
import { Touch } from '@/core/ui/Touch';
import { useInLanguage } from '@/i18n/i18n';
import { changeFan } from './relations';
import { isBuddy, isFan } from './relationState';
import { useRelation } from './useRelation';

/** The plus button on the lower edge of a person's picture. It makes the viewer a fan. */
export function BecomeFan({ user_id, name }: { user_id: number; name: string }) {
  const inLanguage = useInLanguage();
  const { relation, isUpToDate } = useRelation(user_id);
  const [isConfirmationShown, setConfirmationShown] = useState(false);
  useEffect(() => {
    if (!isConfirmationShown) return;
    const timer = setTimeout(() => setConfirmationShown(false), 1000);
    return () => clearTimeout(timer);
  }, [isConfirmationShown]);

  if (!relation) return null;
  if (isFan(relation)) {
    return (
      isConfirmationShown && (
        <View style={styles.place}>
          <View style={[styles.disc, styles.done]}>
            <Icon name="check" size={14} color={color.white} />
          </View>
        </View>
      )
    );
  }
  if (!isUpToDate || isBuddy(relation)) return null;
  const becomeFan = () => {
    setConfirmationShown(true);
    void changeFan(relation, true, (failure) => {
      setConfirmationShown(false);
      showDefaultFailure(failure);
    });
  };
  return (
    <Touch
      pressEffect="dim"
      aria-label={inLanguage(`Devenir fan de ${name}`, `Become a fan of ${name}`)}
      onPress={becomeFan}
      style={styles.place}
    >
      <View style={styles.disc}>
        <Icon name="plus" size={14} color={color.white} />
      </View>
    </Touch>
  );
}

const styles = StyleSheet.create({
  // Hardly larger than the disc, so that a tap on the picture doesn't hit the button.
  place: { position: 'absolute', bottom: -space.m, minWidth: 0, minHeight: 0, padding: space.xs, alignSelf: 'center' },
  disc: {
    width: wp(20),
    height: wp(20),
    borderRadius: radius.round,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: color.primary,
  },
  done: { backgroundColor: '#00cc66' },
});
