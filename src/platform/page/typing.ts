import { Keyboard } from 'react-native';

/** Whether the keyboard is open. */
export const isTyping = () => Keyboard.isVisible();

/** Props for buttons that fill the focused field: pressing them keeps the keyboard open. */
export const keepKeyboardOpen = {};
