import { renderHook, waitFor } from '@testing-library/react-native';
import { withLocalBackEnd } from '../../../../tests/localBackEnd';
import { openScreen } from '../../../../tests/openScreen';
import { useCountryList } from './useCountryList';

withLocalBackEnd();

test('the choices are sorted by their French names, and the countries keep the order and names of the back end', async () => {
  const { result } = await renderHook(() => useCountryList(), { wrapper: openScreen() });
  const firstLabels = () => result.current.choices.slice(0, 4).map(({ label }) => label);
  await waitFor(() => expect(firstLabels()).toEqual(['Allemagne', 'Belgique', 'Bénin', 'Burkina Faso']));
  expect(result.current.offered[1]?.ip_country_name).toBe('Benin');
});
