import { $st } from '@/base/texts/translate';
import { appSheet } from '@/component/sheet/appSheet';
import { lazySheet } from '@/component/sheet/lazySheet';

/** Opens an address outside the app, once the user has agreed. */
export const showOutsideLink = (url: string) =>
  appSheet.push({
    snapPoints: [280],
    content: lazySheet(() => import('./OpenOutsideSheet'), {
      title: $st('outside_link_title'),
      content: $st('outside_link_text', { url }),
      url,
    }),
  });
