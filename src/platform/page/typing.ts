import { Keyboard } from 'react-native';

/** Whether something is being typed just now. */
export const isTyping = () => Keyboard.isVisible();

/** For what fills a field while that is being typed into: a press leaves the keyboard where it is. */
export const keepsTyping = {};
