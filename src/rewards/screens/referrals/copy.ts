/*
 * Puts a text on the clipboard; a toast reports success or failure.
 */
import { setStringAsync } from 'expo-clipboard';
import { $st } from '@/base/texts/translate';
import { toast, toastError } from '@/component/toast/toast';

export const copy = (text: string) =>
  void setStringAsync(text).then(() => toast($st('copy_success')), toastError);
