/** Whether the phone asks for less motion. */
export { useReducedMotion } from 'react-native-reanimated';
