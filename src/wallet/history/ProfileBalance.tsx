import type { ListRenderItem } from 'react-native';
import type { Transaction } from '@/core/records/wallet';
import { EmptyState } from '@/core/ui/EmptyState';
import { Loading } from '@/core/ui/Loading';
import { PagedList } from '@/core/ui/PagedList';
import { Screen } from '@/core/ui/Screen';
import { useText } from '@/i18n/i18n';
import { Balances } from './Balances';
import { TransactionItem } from './TransactionItem';
import { useTransactions } from './useTransactions';
import { useWalletTitle } from './walletDisplay';

const idOf = ({ transac_id }: Transaction) => transac_id;
const renderItem: ListRenderItem<Transaction> = ({ item }) => <TransactionItem transaction={item} />;

/** The wallet: the user's balance and all transactions. */
export function ProfileBalance() {
  const text = useText();
  const title = useWalletTitle();
  const { query, startOver } = useTransactions();
  return (
    <Screen title={title}>
      <PagedList
        query={query}
        idOf={idOf}
        renderItem={renderItem}
        refresh={startOver}
        ListHeaderComponent={Balances}
        empty={<EmptyState icon={{ set: 'Ionicons', name: 'wallet-outline' }} text={text('profil:noTransaction')} />}
        loadingText={text('profil:loading')}
        moreFooter={<Loading />}
        showsVerticalScrollIndicator={false}
      />
    </Screen>
  );
}
