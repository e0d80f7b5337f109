/*
 * Shows two sheets in turn for one user: the caller controls the first through `open`, and this
 * component's own state controls the scanner.
 */
import { useState } from 'react';
import { fullName } from '@/core/people/person';
import { Sheet } from '@/core/ui/Sheet';
import { ActionSheetScanQRCode } from '@/profile/qr/ActionSheetScanQRCode';
import { CodeCard } from '@/profile/qr/CodeCard';
import type { CodeOwner } from '@/profile/qr/profileCode';
import { SheetHead } from '@/profile/qr/SheetHead';

type Props = { user: CodeOwner; open: boolean; onClose: () => void };

/** Shows the QR code of a profile in a sheet. The scanner replaces the code. */
export function ActionSheetQRCode({ user, open, onClose }: Props) {
  const [isScanning, setScanning] = useState(false);
  const title = `${fullName(user)} - QR Code`;
  // The scanner is a sibling of the sheet, not a child, so closing the sheet doesn't remove it.
  // The caller must keep this component mounted after onClose, because isScanning would be lost
  // with it.
  const scan = () => {
    onClose();
    setScanning(true);
  };
  return (
    <>
      <Sheet open={open} onClose={onClose} label={title}>
        <SheetHead title={title} onClose={onClose} />
        <CodeCard user={user} onScan={scan} />
      </Sheet>
      <ActionSheetScanQRCode user={user} open={isScanning} onClose={() => setScanning(false)} />
    </>
  );
}
