/** `index.html` limits the app's width in browsers. */
export { SafeAreaProvider as AppFrame } from 'react-native-safe-area-context';
