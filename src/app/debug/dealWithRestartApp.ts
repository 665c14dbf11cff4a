import { toast } from '@/component/toast/toast';
import { Constants } from '@/platform/constants';
import { restart } from '@/platform/restart';

const delay = 1500;

/** Tells the user, and starts the app anew where it can do so itself: a switch counts from the next start. */
export const dealWithRestartApp = async (message: string) => {
  if (!Constants.isAndroid) {
    toast(message);
    return;
  }
  toast(`${message};\n(Android端):${delay}ms后将自动重启...`);
  await new Promise((resolve) => {
    setTimeout(resolve, delay);
  });
  restart();
};
