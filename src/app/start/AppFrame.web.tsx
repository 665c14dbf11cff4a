/** In a wide window `index.html` frames the app. */
export { SafeAreaProvider as AppFrame } from 'react-native-safe-area-context';
