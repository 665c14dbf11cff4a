import { useState } from 'react';
import { usePageFocused } from '@/base/activity/usePageActive';
import { Portal } from '@/component/overlay/Portal';
import { RedPacketOpen } from './RedPacketOpen';

/**
 * Shows a packet above the page. The dialog is hidden while another page is open, such as the sign-up, and reappears afterwards.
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
