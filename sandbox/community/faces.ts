// Simulates the server with the experts' avatars.

import type { Service } from '../core/service';
import { experts } from './experts';

/**
 * Draws avatars as SVG on request: the id in the path is looked up in `experts`, the position
 * found there sets the hue, and up to two capitals from the nickname become the text.
 */
const initialsOf = (name: string) => (name.match(/\b[A-Z]/g) ?? []).slice(0, 2).join('');

/** Avatar with initials. Neighbouring indexes get very different colours. */
export const drawFace = (nickname: string, index: number) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 96 96">
<rect width="96" height="96" fill="hsl(${(index * 137) % 360} 45% 42%)"/>
<text x="48" y="61" font-family="sans-serif" font-size="36" font-weight="600" text-anchor="middle" fill="#fff">${initialsOf(nickname)}</text></svg>`;

export const faceService: Service = {
  hosts: ['avatarHost'],
  register: (app) => {
    app.get<{ Params: { id: string } }>('/people/:id.svg', ({ params }, reply) => {
      const index = experts.findIndex(({ userId }) => userId === params.id);
      // For an unknown id the index is -1, so `expert` is undefined and the reply is 404.
      const expert = experts[index];
      return expert
        ? reply.type('image/svg+xml').send(drawFace(expert.nickname, index))
        : reply.code(404).send();
    });
  },
};
