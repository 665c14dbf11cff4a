import { setStringAsync } from 'expo-clipboard';
import { $st } from '@/base/texts/translate';
import { toast, toastError } from './toast';

/** Copies a text, and tells the user so. */
export const copyText = (text: string) =>
  void setStringAsync(text).then(() => toast($st('copy_success')), toastError);
