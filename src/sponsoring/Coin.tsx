import { Image } from 'expo-image';
import { StyleSheet } from 'react-native';
import { wp } from '@/core/theme/size';
import { coins } from '@/core/ui/assets';

export const Coin = () => <Image source={coins} accessibilityLabel="" style={styles.coin} />;

const styles = StyleSheet.create({ coin: { width: wp(20), height: wp(20) } });
