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
  entry: PageEntry;
  /**
   * The loading or error state of the list. Shown for a stored page: the user can't switch to it before the list is
   * loaded, since its token isn't stored.
   */
  loadState?: ReactNode;
};

/** A page of the signed-in person. It opens a sheet with the actions for the page. */
export function PageCard({ entry, loadState }: Props) {
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <AccountTile account={entry.page} onPress={() => setOpen(true)} />
      <PageSheet entry={entry} loadState={loadState} open={isOpen} onClose={() => setOpen(false)} />
    </>
  );
}

export function PageSheet({ entry, loadState, open, onClose }: Props & { open: boolean; onClose: () => void }) {
  const text = useText();
  const { navigate } = useAppNavigation();
  const name = fullName(entry.page);
  return (
    <Sheet open={open} onClose={onClose} label={name}>
      <MenuItem
        icon={{ name: 'user' }}
        text={`${text('profilParam:loginTo')} ${name}`}
        onPress={() => switchToPage(entry)}
      />
      {!entry.access_token && loadState}
      <Separator />
      <MenuItem
        icon={{ name: 'settings' }}
        text={text('profilParam:pageSetting')}
        onPress={() => {
          onClose();
          navigate('PageSetting', { user_id: entry.page.user_id });
        }}
      />
    </Sheet>
  );
}
