package com.tovi.backoffice.clock

import android.os.Handler
import android.os.Looper
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

/** Ticks also while another app is in front. */
class ClockModule : Module() {
  private val handler = Handler(Looper.getMainLooper())

  private fun start(ms: Long) {
    stop()
    val next = object : Runnable {
      override fun run() {
        sendEvent("tick")
        handler.postDelayed(this, ms)
      }
    }
    handler.postDelayed(next, ms)
  }

  private fun stop() = handler.removeCallbacksAndMessages(null)

  override fun definition() = ModuleDefinition {
    Name("Clock")
    Events("tick")
    Function("start") { ms: Double -> start(ms.toLong()) }
    Function("stop") { stop() }
    OnDestroy { stop() }
  }
}
