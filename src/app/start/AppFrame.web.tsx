/** No frame is needed in browsers: on wide screens, `index.html` limits the app to the width of a phone. */
export { SafeAreaProvider as AppFrame } from 'react-native-safe-area-context';
