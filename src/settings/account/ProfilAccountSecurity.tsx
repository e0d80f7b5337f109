import { View } from 'react-native';
import { FormField } from '@/core/form/FormField';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { Button } from '@/core/ui/Button';
import { Screen } from '@/core/ui/Screen';
import { Separator } from '@/core/ui/Separator';
import { useText } from '@/i18n/i18n';
import { EntryRow } from '@/pages/EntryRow';
import { Block, Intro, layout } from '../layout';
import { usePasswordChange } from './usePasswordChange';

export function ProfilAccountSecurity() {
  const text = useText();
  const { navigate } = useAppNavigation();
  const { form, isSending, onSubmit } = usePasswordChange();

  return (
    <Screen title={text('profilParam:SecurityandPassword')} scroll style={layout.page}>
      <Intro
        title={text('profilParam:changePassword')}
        text={text('profilParam:updateYourConnectionSettingsAssociatedWithYourAccount')}
      />
      <Block>
        <FormField
          form={form}
          name="password"
          kind="password"
          label="profilParam:currentPassword"
          placeholder="profilParam:yourCurrentPassword"
          next="new_password"
        />
        <FormField
          form={form}
          name="new_password"
          kind="newPassword"
          label="profilParam:newPassword"
          placeholder="profilParam:yourNewPassword"
          next="new_password_confirmation"
        />
        <FormField
          form={form}
          name="new_password_confirmation"
          kind="newPassword"
          label="profilParam:confirmTheNewPassword"
          placeholder="profilParam:confirmYourNewPassword"
          onSubmit={onSubmit}
        />
        <Button text={text('profilParam:changePassword')} onPress={onSubmit} disabled={isSending} style={layout.wide} />
      </Block>
      <View style={layout.last}>
        <Separator />
        <EntryRow
          icon={{ name: 'lock' }}
          title={text('profilParam:reportHackedAccount')}
          description={text('profilParam:ifYouBelieveYourAccountHasBeenHacked')}
          onPress={() => navigate('ProfilAccountHaked')}
        />
      </View>
    </Screen>
  );
}
