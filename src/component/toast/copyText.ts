import { setStringAsync } from 'expo-clipboard';
import { $st } from '@/base/texts/translate';
import { toast, toastError } from './toast';

/** Copies a text, and tells the user so. */
export const copyText = (text: string, told: string = $st('copy_success')) =>
  void setStringAsync(text).then(() => toast(told), toastError);
