import { randomBytes, scryptSync, timingSafeEqual } from 'node:crypto';

export function hashPassword(password: string): string {
  const salt = randomBytes(16).toString('hex');
  return `${salt}:${hash(password, salt).toString('hex')}`;
}

export function verifyPassword(password: string, stored: string | null): boolean {
  const [salt, key] = stored?.split(':') ?? [];
  return !!salt && !!key && timingSafeEqual(hash(password, salt), Buffer.from(key, 'hex'));
}

function hash(password: string, salt: string): Buffer {
  return scryptSync(password, salt, 32, { N: 1024 }); // a low cost: these accounts exist only in development
}
