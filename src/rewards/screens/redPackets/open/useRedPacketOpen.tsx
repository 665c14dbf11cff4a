import { useState } from 'react';
import { usePageFocused } from '@/base/activity/usePageActive';
import { Portal } from '@/component/overlay/Portal';
import { RedPacketOpen } from './RedPacketOpen';

/**
 * Lets a page show a packet above itself. It steps aside for pages that come on top, such as those that follow a sign-up,
 * and is there again after them.
 */
export const useRedPacketOpen = () => {
  const [redPacketToken, setToken] = useState<string>();
  const isFocused = usePageFocused();
  const dialog = redPacketToken !== undefined && isFocused && (
    <Portal>
      <RedPacketOpen
        key={redPacketToken}
        redPacketToken={redPacketToken}
        onClose={() => setToken(undefined)}
      />
    </Portal>
  );
  return { dialog, show: setToken };
};
