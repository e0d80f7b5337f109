import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { OpinionClips } from './OpinionClips';

const Stack = createNativeStackNavigator();

export function ClipsStack() {
  return (
    <Stack.Navigator screenOptions={{ headerShown: false }}>
      <Stack.Screen name="OpinionClips" component={OpinionClips} />
    </Stack.Navigator>
  );
}
