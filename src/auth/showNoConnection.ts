import { text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';

export function showNoConnection() {
  showAlert(text('login:noInternetConnection'), text('login:messageNoInternetConnection'));
}
