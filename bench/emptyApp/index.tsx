import { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { registerRootComponent } from 'expo';
import { type ComponentType, lazy, Suspense } from 'react';
import { Text, View } from 'react-native';

// Reference for the start of the app: the same libraries with one heading. On phones, it has as many views as the app's first
// page.

const Stack = createNativeStackNavigator();
const Tab = createBottomTabNavigator();

/** Empty in browsers, which have a `location`: there, the benchmark only waits for the heading. */
const rows = globalThis.location ? [] : Array.from({ length: 140 }, (_, index) => `Row ${index + 1}`);
/** Other benchmarks open these references by the hash of the address. */
const references: Partial<Record<string, ComponentType>> = {
  '#field': lazy(() => import('./Field')),
  '#price': lazy(() => import('./Price')),
};
const Page = () => {
  const Reference = references[globalThis.location?.hash ?? ''];
  return Reference ? (
    <Suspense>
      <Reference />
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
};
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
