/*
 * Checks that only the last extension counts, in upper or lower case, and that other names give
 * null.
 */
import { fileKind } from './fileKinds';

test.each([
  ['IMG_01.JPG', 'image'],
  ['file:///films/summer.2026.MOV', 'video'],
  ['members.accdb', 'access'],
  ['sticker.webp', null],
  ['logo.svg', null],
  ['mp4', null],
  ['film.mp4.exe', null],
])('%s has the kind %s', (name, kind) => expect(fileKind(name)).toBe(kind));
