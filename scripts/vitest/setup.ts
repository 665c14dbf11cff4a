import { vi } from 'vitest';
import { WebSocket } from 'ws';

// Phones and browsers have one, this Node has not.
vi.stubGlobal('WebSocket', WebSocket);
