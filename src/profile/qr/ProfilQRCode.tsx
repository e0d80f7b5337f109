import { type RouteProp, useRoute } from '@react-navigation/native';
import { useState } from 'react';
import { ScrollView } from 'react-native';
import type { RouteParams } from '@/core/navigation/routes';
import { fullName } from '@/core/people/person';
import { Screen } from '@/core/ui/Screen';
import { useInLanguage } from '@/i18n/i18n';
import { ActionSheetScanQRCode } from './ActionSheetScanQRCode';
import { CodeCard } from './CodeCard';

/** Shows the QR code of a profile, and scans the codes of others. */
export function ProfilQRCode() {
  const inLanguage = useInLanguage();
  const { userInfo } = useRoute<RouteProp<RouteParams, 'ProfilQRCode'>>().params;
  const [isScanning, setScanning] = useState(false);
  return (
    <Screen title={`${fullName(userInfo)} - ${inLanguage('Code QR', 'QR Code')}`}>
      <ScrollView>
        <CodeCard user={userInfo} onScan={() => setScanning(true)} />
      </ScrollView>
      <ActionSheetScanQRCode user={userInfo} open={isScanning} onClose={() => setScanning(false)} />
    </Screen>
  );
}
