import { StyleSheet, View } from 'react-native';
import { wp } from '@/core/theme/size';
import { EmptyState } from '@/core/ui/EmptyState';
import { FailedState } from '@/core/ui/FailedState';
import { Loading } from '@/core/ui/Loading';
import { useText } from '@/i18n/i18n';
import { Section } from './Section';

export function States() {
  const text = useText();
  return (
    <>
      <Section title="Loading">
        <View style={styles.place}>
          <Loading text={text('oneToOneProfil:Loading')} />
        </View>
      </Section>
      <Section title="EmptyState">
        <View style={styles.place}>
          <EmptyState
            icon={{ set: 'Ionicons', name: 'notifications-circle' }}
            text={text('opinionScreen:youHaveNoNotification')}
          />
        </View>
      </Section>
      <Section title="FailedState">
        <View style={styles.place}>
          <FailedState onRetry={() => {}} />
        </View>
        <View style={styles.place}>
          <FailedState onRetry={() => {}} isRetrying text={text('login:messageNoInternetConnection')} />
        </View>
      </Section>
    </>
  );
}

const styles = StyleSheet.create({ place: { minHeight: wp(220) } });
