import { useNavigation } from '@react-navigation/native';
import { showAlert } from '@/platform/dialogs';

/** Tells how a form has ended; "OK" closes its screen, and no other if the user has gone on meanwhile. */
export function useAlertThenClose() {
  const navigation = useNavigation();
  const close = () => {
    if (navigation.isFocused()) navigation.goBack();
  };
  return (title: string, text: string) => showAlert(title, text, { buttons: [{ text: 'OK', onPress: close }] });
}
