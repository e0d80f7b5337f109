import { Image, type ImageStyle } from 'expo-image';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { wp } from '../theme/size';
import { premium } from '../ui/assets';

type Props = { style?: StyleProp<ImageStyle>; containerStyle?: StyleProp<ViewStyle> };

export function GoldIcon({ style, containerStyle }: Props) {
  return (
    <View style={containerStyle}>
      <Image accessible source={premium} accessibilityLabel="Gold" style={[styles.icon, style]} />
    </View>
  );
}

const styles = StyleSheet.create({ icon: { width: wp(14), height: wp(14), marginLeft: wp(2) } });
