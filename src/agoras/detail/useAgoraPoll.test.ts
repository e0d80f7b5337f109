import { renderHook } from '@testing-library/react-native';
import { opinionKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import { storage } from '@/core/storage/storage';
import { openScreen } from '../../../tests/openScreen';
import { useAgoraPoll } from './useAgoraPoll';

const mark = storage.lastOpinionsSondCreatedAtAgora;

it('counts for the agora in view, from the newest opinion that it shows', async () => {
  const newest = { sond_id: 1, sond_created_at: '2026-03-01T10:00:00.000Z' };
  queryClient.setQueryData(opinionKeys.agora(7), { pages: [{ data: [newest] }], pageParams: [1] });
  mark.set({ ago_id: 8, sond_created_at: '2026-03-02 10:00:00' });
  await renderHook(() => useAgoraPoll(7), { wrapper: openScreen() });
  expect(mark.get()).toEqual({ ago_id: 7, sond_created_at: '2026-03-01 10:00:00' });

  const later = { ago_id: 7, sond_created_at: '2026-03-03 10:00:00' };
  mark.set(later);
  await renderHook(() => useAgoraPoll(7), { wrapper: openScreen() });
  expect(mark.get()).toEqual(later);
});
