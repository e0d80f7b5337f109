import { StyleSheet, View } from 'react-native';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Button } from '@/core/ui/Button';
import { Spinner } from '@/core/ui/Spinner';
import { Text } from '@/core/ui/Text';
import { useInLanguage, useText } from '@/i18n/i18n';
import { AccountStrip } from './AccountStrip';
import { idOfPage, useMyPages } from './myPagesList';
import { PageCard } from './PageCard';

/** The pages that the signed-in person administers. */
export function MyPages() {
  const text = useText();
  const { navigate } = useAppNavigation();
  const { pages, query } = useMyPages();
  const { isFetching, isError, hasNextPage, fetchNextPage, refetch } = query;

  const loadState = isFetching ? <Waiting /> : isError ? <Failed onRetry={() => void refetch()} /> : undefined;

  return (
    <AccountStrip
      title={text('profilParam:myPages')}
      addLabel={text('profilParam:createPage')}
      onAdd={() => navigate('CreatePage')}
      rows={pages}
      idOf={idOfPage}
      renderItem={({ item }) => <PageCard entry={item} loadState={loadState} />}
      onEndReached={() => hasNextPage && !isFetching && !isError && void fetchNextPage()}
      footer={loadState}
    />
  );
}

function Waiting() {
  const text = useText();
  const { quiet } = useTheme();
  return (
    <View style={styles.state}>
      <Spinner color={quiet} label={text('profil:loading')} />
      <Text aria-hidden type="note" color={quiet}>
        {text('profil:loading')}
      </Text>
    </View>
  );
}

function Failed({ onRetry }: { onRetry: () => void }) {
  const inLanguage = useInLanguage();
  const { quiet } = useTheme();
  return (
    <View style={styles.state}>
      <Text type="note" color={quiet}>
        {inLanguage('Le chargement a échoué.', 'Loading has failed.')}
      </Text>
      <Button variant="plain" text={inLanguage('Réessayer', 'Try again')} onPress={onRetry} />
    </View>
  );
}

const styles = StyleSheet.create({ state: { alignItems: 'center', gap: space.xs, paddingHorizontal: space.s } });
