import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { reuseOpenScreen } from '@/core/navigation/rules';
import { useStackOptions } from '@/core/navigation/useStackOptions';
import { ConfirmPassword } from './ConfirmPassword';
import { Forgot } from './Forgot';
import { Login } from './signIn/Login';
import { CreateAccount } from './signUp/CreateAccount';
import { Register } from './signUp/Register';

const Stack = createNativeStackNavigator();

/** The navigator of a signed-out user. */
export function LoginStack() {
  // All screens are forms. On iOS 26, a swipe to the right anywhere on the screen would close them, and lose their text.
  const screenOptions = { ...useStackOptions(), fullScreenGestureEnabled: false };
  return (
    <Stack.Navigator screenOptions={screenOptions} UNSTABLE_router={reuseOpenScreen}>
      <Stack.Screen name="Login" component={Login} />
      <Stack.Screen name="Register" getComponent={() => Register} />
      <Stack.Screen name="CreateAccount" getComponent={() => CreateAccount} />
      <Stack.Screen name="Forgot" getComponent={() => Forgot} />
      <Stack.Screen name="ConfirmPassword" getComponent={() => ConfirmPassword} />
    </Stack.Navigator>
  );
}
