import { useRef } from 'react';
import { type TextInput, View } from 'react-native';
import { fieldKinds } from '@/core/form/fieldKinds';
import { useMove } from '@/core/navigation/move';
import { Button } from '@/core/ui/Button';
import { Screen } from '@/core/ui/Screen';
import { Separator } from '@/core/ui/Separator';
import { useText } from '@/i18n/i18n';
import { EntryRow } from '@/pages/EntryRow';
import { Field } from '@/pages/Field';
import { Block, Intro, layout } from '../layout';
import { usePasswordChange } from './usePasswordChange';

export function ProfilAccountSecurity() {
  const text = useText();
  const { navigate } = useMove();
  const { field, isSending, onSubmit } = usePasswordChange();
  const second = useRef<TextInput>(null);
  const third = useRef<TextInput>(null);

  return (
    <Screen title={text('profilParam:SecurityandPassword')} scroll style={layout.page}>
      <Intro
        title={text('profilParam:changePassword')}
        text={text('profilParam:updateYourConnectionSettingsAssociatedWithYourAccount')}
      />
      <Block>
        <Field
          {...fieldKinds.password}
          {...field('password')}
          secureTextEntry
          label={text('profilParam:currentPassword')}
          placeholder={text('profilParam:yourCurrentPassword')}
          submitBehavior="submit"
          onSubmitEditing={() => second.current?.focus()}
        />
        <Field
          {...fieldKinds.newPassword}
          {...field('new_password')}
          ref={second}
          secureTextEntry
          label={text('profilParam:newPassword')}
          placeholder={text('profilParam:yourNewPassword')}
          submitBehavior="submit"
          onSubmitEditing={() => third.current?.focus()}
        />
        <Field
          {...fieldKinds.newPassword}
          {...field('new_password_confirmation')}
          ref={third}
          secureTextEntry
          label={text('profilParam:confirmTheNewPassword')}
          placeholder={text('profilParam:confirmYourNewPassword')}
          returnKeyType="done"
          onSubmitEditing={onSubmit}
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
