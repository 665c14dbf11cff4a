import { setStringAsync } from 'expo-clipboard';
import { $st } from '@/base/texts/translate';
import { toast, toastError } from './toast';

/** Copies a text and shows a confirmation. */
export const copyText = (text: string, confirmation: string = $st('copy_success')) =>
  void setStringAsync(text).then(() => toast(confirmation), toastError);
