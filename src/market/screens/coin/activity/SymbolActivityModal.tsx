import { useEffect } from 'react';
import { useStr } from '@/base/texts/translate';
import { type ActivityContent, readActivityContent } from '@/component/link/activityContent';
import { openActivity } from '@/component/link/openActivity';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';
import { useOnceVisible } from './useOnceVisible';

interface ContentProps extends ActivityContent {
  activityId?: number | string;
}

const ActivitySheet = ({ title, content, url, activityId }: ContentProps) => {
  const st = useStr();
  return (
    <SheetContentWrap
      title={title}
      content={content}
      cancelButton={url && st('word_later')}
      onCancel={appSheet.dismissAll}
      confirmButton={st(url ? 'coin_activity_open' : 'coin_activity_ok')}
      onConfirm={() => {
        appSheet.dismissAll();
        if (url) openActivity({ url, activityId, placement: 'popup' });
      }}
    />
  );
};

interface Props {
  base: string;
  quote: string;
  /** Raw data of the server. */
  data?: unknown;
  activityId?: number | string;
}

/** Opens the sheet of a promotion, only once for each pair. Renders nothing itself. */
export const SymbolActivityModal = ({ base, quote, data, activityId }: Props) => {
  const activity = readActivityContent(data);
  const { title, content, url } = activity ?? {};
  // Without a title or id, the key is empty, and `visible` stays false.
  const key = title && activityId !== undefined ? `popup-${base}-${quote}-v3-${activityId}` : '';
  // `true`: visible until `setVisible(false)` is stored.
  const { visible, setVisible } = useOnceVisible(key, true);
  // Without dependencies, as the promotion can load later. `visible` prevents a second sheet.
  useEffect(() => {
    if (!visible || !title) return;
    setVisible(false);
    appSheet.push({
      content: <ActivitySheet title={title} content={content} url={url} activityId={activityId} />,
    });
  });
  return null;
};
