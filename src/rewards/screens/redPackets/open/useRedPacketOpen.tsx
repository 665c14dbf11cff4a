import { useState } from 'react';
import { usePageFocused } from '@/base/activity/usePageActive';
import { Portal } from '@/component/overlay/Portal';
import { RedPacketOpen } from './RedPacketOpen';

/**
 * Returns a dialog for the page to render, and a function that opens the packet with the given token in it. The dialog is hidden
 * while another page is open, such as the sign-up, and reappears afterwards.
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
