import { Hono } from 'hono'
import { config } from '../src/config'
import { endpoints, envelope } from './answer'

/** The local back end: endpoints by area, files, and what stands in for the providers. */

// An area answers its endpoints when it is loaded: a new file is all that a new area needs.
import.meta.glob('./areas/*.ts', { eager: true })

export const app = new Hono()

app.route('/', endpoints)

app.all(`/${config.contextPath}/*`, context => {
  console.warn(`no answer yet: ${context.req.method} ${context.req.path}`)
  return context.json(envelope(context.req.path, 500, '该功能暂未开放'))
})
