import { createNativeStackNavigator } from '@react-navigation/native-stack';
import type { RouteParams } from '@/core/navigation/routes';
import { Forgot } from './Forgot';
import { Login } from './signIn/Login';
import { ConfirmPassword } from './ConfirmPassword';
import { CreateAccount } from './signUp/CreateAccount';
import { Register } from './signUp/Register';

type LoginRoutes = Pick<RouteParams, 'Login' | 'Register' | 'CreateAccount' | 'Forgot' | 'ConfirmPassword'>;

const Stack = createNativeStackNavigator<LoginRoutes>();

/** What a signed-out user sees. */
export function LoginStack() {
  return (
    <Stack.Navigator screenOptions={{ headerShown: false }}>
      <Stack.Screen name="Login" component={Login} />
      <Stack.Screen name="Register" getComponent={() => Register} />
      <Stack.Screen name="CreateAccount" getComponent={() => CreateAccount} />
      <Stack.Screen name="Forgot" getComponent={() => Forgot} />
      <Stack.Screen name="ConfirmPassword" getComponent={() => ConfirmPassword} />
    </Stack.Navigator>
  );
}
