import { useQuery } from '@tanstack/react-query';
import { Image } from 'expo-image';
import { StyleSheet } from 'react-native';
import { call } from '@/core/api/call';
import { updateCacheEntry } from '@/core/cache/rewriteRecords';
import { wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { vokari_text, vokari_text_lite } from '@/core/ui/assets';
import { useIsContentShown } from '@/core/ui/useIsContentShown';

const queryKey = ['header-logo'];

async function fetchLogo({ signal }: { signal: AbortSignal }) {
  const { url } = await call<{ url?: string }>('api/assets/header_logo', { signal, withoutSuccessFlag: true });
  return url ?? null;
}

/** The logo, which the back end can replace. Until it is loaded, and in the dark theme, the built-in logo is shown. */
export function Logo() {
  const { byTheme } = useTheme();
  const isLight = byTheme(true, false);
  const hasStarted = useIsContentShown();
  const { data: url } = useQuery({
    queryKey,
    queryFn: fetchLogo,
    enabled: hasStarted && isLight,
    staleTime: Infinity,
  });
  const builtIn = byTheme(vokari_text, vokari_text_lite);
  const showBuiltIn = () =>
    // The comparison keeps the address of a newer logo that is being loaded.
    updateCacheEntry<string | null>(queryKey, (current) => (current === url ? null : current));
  return (
    <Image
      source={(isLight && typeof url === 'string' && url) || builtIn}
      placeholder={builtIn}
      placeholderContentFit="contain"
      contentFit="contain"
      onError={showBuiltIn}
      accessibilityLabel=""
      style={styles.logo}
    />
  );
}

const styles = StyleSheet.create({ logo: { width: wp(101), height: wp(31) } });
