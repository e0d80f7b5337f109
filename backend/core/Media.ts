import { randomUUID } from 'node:crypto';
import { mkdtempSync, readdirSync, readFileSync, rmSync, statSync } from 'node:fs';
import { rename, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { extname, join, relative, sep } from 'node:path';
import { fileURLToPath } from 'node:url';
import { localAddress } from './address';
import type { Upload } from './Fields';
import { mimeOf, readMedia, type MediaFacts } from './mediaFacts';

export interface StoredMedia extends MediaFacts {
  url: string;
  /** The original file name. */
  filename: string | null;
  /** The preview picture of a video. */
  thumbnail: string | null;
}

const SEEDS = fileURLToPath(new URL('../media/', import.meta.url));

/**
 * The files under `media/`: seed files, and uploads in a folder that is deleted when the server stops. The app caches
 * files by the last part of their address, so every file has a unique name.
 */
export class Media {
  private readonly folder = mkdtempSync(join(tmpdir(), 'vokari-uploads-'));
  private readonly files = new Map<string, string>();

  constructor() {
    for (const entry of readdirSync(SEEDS, { recursive: true, withFileTypes: true })) {
      const path = join(entry.parentPath, entry.name);
      if (entry.isFile()) this.files.set(relative(SEEDS, path).split(sep).join('-'), path);
    }
  }

  /** Stores an upload. `details` come from the form. Missing ones are read from the file. */
  async store(upload: Upload, details: Partial<StoredMedia> = {}): Promise<StoredMedia> {
    const facts = readMedia(upload.content, upload.filename, upload.mime);
    const name = `${randomUUID()}.${facts.extension}`;
    const path = join(this.folder, name);
    await writeFile(`${path}.part`, upload.content);
    await rename(`${path}.part`, path);
    this.files.set(name, path);
    return this.describe(name, facts, { filename: upload.filename || null, ...details });
  }

  /** A seed file, by its path under `backend/media/`. */
  seed(path: string, details: Partial<StoredMedia> = {}): StoredMedia {
    const name = path.replaceAll('/', '-');
    const file = this.files.get(name);
    if (!file) throw new Error(`No seed file ${path}`);
    return this.describe(name, readMedia(readFileSync(file), path, mimeOf(extname(path).slice(1))), details);
  }

  /** The address of a seed file, or null without a file. */
  seedUrl(path: string | null): string | null {
    return path && localAddress(`media/${path.replaceAll('/', '-')}`);
  }

  find(name: string): { path: string; size: number; mime: string } | null {
    const path = this.files.get(name);
    return path ? { path, size: statSync(path).size, mime: mimeOf(extname(name).slice(1)) } : null;
  }

  close(): void {
    rmSync(this.folder, { recursive: true, force: true });
  }

  private describe(name: string, facts: MediaFacts, details: Partial<StoredMedia>): StoredMedia {
    const given = Object.fromEntries(
      Object.entries(details).filter(([, value]) => value !== null && value !== undefined),
    );
    return { filename: null, thumbnail: null, ...facts, ...given, url: localAddress(`media/${name}`) };
  }
}
