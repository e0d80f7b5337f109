import { useNavigation } from '@react-navigation/native';
import { showAlert } from '@/platform/dialogs';

/** Shows the result of a form. "OK" then closes the form's screen, unless the user has already left it. */
export function useAlertThenClose() {
  const navigation = useNavigation();
  const close = () => {
    if (navigation.isFocused()) navigation.goBack();
  };
  return (title: string, text: string) => showAlert(title, text, { buttons: [{ text: 'OK', onPress: close }] });
}
