import { useEffect, useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { color } from '@/core/theme/color';
import { wp } from '@/core/theme/size';
import { Icon } from '@/core/ui/Icon';
import { useInLanguage } from '@/i18n/i18n';
import { isBuddy, isFan } from './relationState';
import { changeFan } from './relations';
import { useRelation } from './useRelation';

/** Stands over the lower edge of a stranger's picture; a press makes the viewer a fan. */
export function BecomeFan({ user_id, name }: { user_id: number; name: string }) {
  const inLanguage = useInLanguage();
  const { relation, isCertain } = useRelation(user_id);
  const [isThanking, setThanking] = useState(false);
  useEffect(() => {
    if (!isThanking) return;
    const timer = setTimeout(() => setThanking(false), 1000);
    return () => clearTimeout(timer);
  }, [isThanking]);

  if (!relation) return null;
  if (isFan(relation)) {
    return (
      isThanking && (
        <View style={[styles.disc, styles.done]}>
          <Icon name="check" size={14} color={color.white} />
        </View>
      )
    );
  }
  if (!isCertain || isBuddy(relation)) return null;
  const becomeFan = () => {
    setThanking(true);
    void changeFan(relation, true, () => setThanking(false));
  };
  return (
    <Pressable
      role="button"
      aria-label={inLanguage(`Devenir fan de ${name}`, `Become a fan of ${name}`)}
      hitSlop={{ top: 4, bottom: 12, left: 12, right: 12 }}
      onPress={becomeFan}
      style={({ pressed }) => [styles.disc, pressed && styles.pressed]}
    >
      <Icon name="plus" size={14} color={color.white} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  disc: {
    position: 'absolute',
    alignSelf: 'center',
    bottom: -wp(8),
    width: wp(20),
    height: wp(20),
    borderRadius: wp(10),
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: color.primary,
  },
  done: { backgroundColor: '#00cc66' },
  pressed: { opacity: 0.6 },
});
