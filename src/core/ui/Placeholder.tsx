import { useInLanguage } from '@/i18n/i18n';
import { EmptyState } from './EmptyState';
import { Screen } from './Screen';

type Props = {
  title: string;
  /** `part`: inside another screen, without a tool bar. */
  form?: 'detail' | 'part';
};

/** Stands where a screen is not built yet. */
export function Placeholder({ title, form = 'detail' }: Props) {
  const inLanguage = useInLanguage();
  return (
    <Screen title={form === 'detail' ? title : undefined}>
      <EmptyState text={inLanguage('Bientôt ici.', 'Coming soon.')} title={form === 'part' ? title : undefined} />
    </Screen>
  );
}
