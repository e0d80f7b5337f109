import { type ReactNode, useState } from 'react';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { fullName } from '@/core/people/person';
import type { PageEntry } from '@/core/records/pages';
import { MenuItem } from '@/core/ui/MenuItem';
import { Separator } from '@/core/ui/Separator';
import { Sheet } from '@/core/ui/Sheet';
import { useText } from '@/i18n/i18n';
import { AccountTile } from './AccountStrip';
import { switchToPage } from './switching';

type Props = {
  page: PageEntry;
  /** The loading or error state of the list. Shown for stored pages: they have no token until the list is loaded. */
  loadState?: ReactNode;
};

export function PageCard({ page, loadState }: Props) {
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <AccountTile account={page.page} onPress={() => setOpen(true)} />
      <PageSheet page={page} loadState={loadState} open={isOpen} onClose={() => setOpen(false)} />
    </>
  );
}

export function PageSheet({ page, loadState, open, onClose }: Props & { open: boolean; onClose: () => void }) {
  const text = useText();
  const { navigate } = useAppNavigation();
  const name = fullName(page.page);
  return (
    <Sheet open={open} onClose={onClose} label={name}>
      <MenuItem
        icon={{ name: 'user' }}
        text={`${text('profilParam:loginTo')} ${name}`}
        onPress={() => switchToPage(page)}
      />
      {!page.access_token && loadState}
      <Separator />
      <MenuItem
        icon={{ name: 'settings' }}
        text={text('profilParam:pageSetting')}
        onPress={() => {
          onClose();
          navigate('PageSetting', { user_id: page.page.user_id });
        }}
      />
    </Sheet>
  );
}
