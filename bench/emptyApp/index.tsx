import { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { registerRootComponent } from 'expo';
import { lazy, Suspense } from 'react';
import { Text, View } from 'react-native';

// Reference for the start of the app: the same libraries with one heading. On phones, it has as many views as the app's first
// page.

const Stack = createNativeStackNavigator();
const Tab = createBottomTabNavigator();

/** Empty in browsers, which have a `location`: there, the benchmark only waits for the heading. */
const rows = globalThis.location ? [] : Array.from({ length: 140 }, (_, index) => `Row ${index + 1}`);
/** The typing benchmark opens this field at `#field`. */
const Field = lazy(() => import('./Field'));
const Page = () =>
  globalThis.location?.hash === '#field' ? (
    <Suspense>
      <Field />
    </Suspense>
  ) : (
    <>
      <Text role="heading">Empty</Text>
      {rows.map((row) => (
        <View key={row}>
          <Text>{row}</Text>
        </View>
      ))}
    </>
  );
const Tabs = () => (
  <Tab.Navigator>
    <Tab.Screen name="Page" component={Page} />
  </Tab.Navigator>
);

registerRootComponent(() => (
  <NavigationContainer>
    <Stack.Navigator>
      <Stack.Screen name="Tabs" component={Tabs} />
    </Stack.Navigator>
  </NavigationContainer>
));
