// Simulates the web page behind the links of red packets.

import { escape, frame } from '../../core/pages';
import type { Service } from '../../core/service';

/** The page links to the packet in the web app. */
export const packetPageService: Service = {
  hosts: ['webHost'],
  register: (app, { appOrigin = '' }) => {
    app.get<{ Querystring: Record<string, string> }>('/red-packet', ({ query }, reply) => {
      const { gift_box_token = '', referral = '' } = query;
      const address = `${appOrigin}/?${new URLSearchParams({ page: 'RedPacket', gift_box_token, referral })}`;
      const link = gift_box_token
        ? `<p><a href="${escape(address)}">Open it in the app</a></p>`
        : '<p>Get the app, then follow your link again.</p>';
      return reply
        .type('text/html')
        .send(frame('A red packet for you', `<p>Somebody gives you coins. They wait in the app.</p>${link}`));
    });
  },
};
